namespace Mox.Engine;

/// <summary>Why the hero can't do what the player wants.</summary>
/// <param name="tell">Tells the player.</param>
public class Refusal(Action tell)
{
    /// <summary>For reasons that the player can see anyway: the hero is dead, a progress bar is still filling, or the object has gone.</summary>
    public static readonly Refusal Plain = new(static () => { });
    public static readonly Refusal Riding = Of(MessageConfig.OperationForbiddenWhenMounting), NobodyInReach = new(static () => GuiUtils.ShowNotice("3500001")),
        OnOneSide = new(static () => GuiUtils.ShowNotice("3500002")), FoesFirst = new(static () => GuiUtils.ShowNotice("3500003")),
        Hunted = new(static () => GuiUtils.ShowNotice("3500004")), Struck = new(static () => GuiUtils.ShowNotice("5300015")),
        NothingLeft = new(static () => GuiUtils.ShowNotice("3800007")), NothingToUse = new(static () => GuiUtils.ShowAside("3500009")),
        StoppedByBlow = new(static () => GuiUtils.ShowNotice("5300017")),
        BagIsFull = new(static () => GuiMgr.Instance.bubbleMsgPanel?.AddBillBoardMsg((uint)ServerErrorCode.WEIGHT_NOT_ENOUGH));

    public void Tell() => tell();

    public static Refusal OutOfReach(BaseUnit unit) => new(() => GuiUtils.ShowNotice("3500005", unit.ClientData.Name));

    /// <param name="message">A row of the table Message.</param>
    public static Refusal Of(uint message) => new(() => GuiUtils.ShowMessage(message));
}

/// <summary>
/// The hero could do it, but not straight away. <see cref="Doing.Wish(Activity)"/> lets him first do what is necessary, and then what the player
/// wants.
/// </summary>
public abstract class NotYet(Action tell) : Refusal(tell);

/// <summary>The hero has to get closer first.</summary>
/// <param name="place">Where the goal is now.</param>
/// <param name="mayActFrom">Whether the hero can act from the first point on a goal at the second. Null if being near enough is all it takes.</param>
public sealed class TooFar(Vector3 place, Func<Vector3, Vector3, bool>? mayActFrom = null) : NotYet(static () => GuiUtils.ShowMessage(MessageConfig.NoCastSkillAim))
{
    public Vector3 Place => place;
    public Func<Vector3, Vector3, bool>? MayActFrom => mayActFrom;

    /// <summary>Null if the hero can reach the place from where he is. Otherwise he has to get closer, or round a wall.</summary>
    internal static NotYet? ToReach(Vector3 place, float reach, PlayerUnit hero) =>
        BaseUnitUtils.GetXZDistance(hero.LocalPosition, place) < reach && Room.CanReach(hero.LocalPosition, place) ? null : new TooFar(place, Room.CanReach);
}

/// <summary>The hero has to finish his attack first.</summary>
public sealed class MidAttack() : NotYet(static () => { })
{
    /// <summary>Null if the hero isn't attacking. Digging looks like an attack, but he can stop it at any time.</summary>
    internal static MidAttack? Of(PlayerUnit hero) => hero.State.InSkill() && !SingManager.Instance.isSinging ? new() : null;
}
