namespace Mox.Engine;

/// <summary>Why the hero can't do now what the player wants.</summary>
/// <param name="tell">Says so to the player.</param>
public class Refusal(Action tell)
{
    /// <summary>For what the player sees anyway: the hero is dead, a bar still fills, or the thing is gone.</summary>
    public static readonly Refusal Plain = new(static () => { });
    public static readonly Refusal Riding = Of(MessageConfig.OperationForbiddenWhenMounting);

    public void Tell() => tell();

    /// <param name="message">A row of the table Message.</param>
    public static Refusal Of(uint message) => new(() => GuiUtils.ShowMessage(message));
}

/// <summary>The hero has to go nearer first. <see cref="Doing.Wish(Activity)"/> lets him do so, and then do what the player wants.</summary>
/// <param name="place">Where the goal is now.</param>
/// <param name="mayActFrom">Whether the hero can act from the first point on a goal at the second. Null if he always can once he is near enough.</param>
public sealed class TooFar(Vector3 place, Func<Vector3, Vector3, bool>? mayActFrom = null) : Refusal(static () => GuiUtils.ShowMessage(MessageConfig.NoCastSkillAim))
{
    public Vector3 Place => place;
    public Func<Vector3, Vector3, bool>? MayActFrom => mayActFrom;
}
