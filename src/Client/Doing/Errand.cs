namespace Mox.Engine;

/// <summary>
/// The hero goes to somebody or something, to talk to him or to use it. An errand ends when the hero is there, when the
/// goal is gone, when no way leads there, and with all that ends any activity: see <see cref="Doing.Step"/>.
/// </summary>
sealed class Errand : Activity
{
    /// <summary>How much nearer than necessary the hero goes to a person, who may walk on meanwhile.</summary>
    const float Nearer = 0.3f;

    readonly OwnLegs legs;
    readonly Func<Vector3?> aim;
    readonly Func<Vector3, Vector3, bool>? mayActFrom;
    readonly float reach;
    readonly Action act;

    /// <param name="aim">Where the goal is now; null once it is gone.</param>
    /// <param name="act">What the hero does there.</param>
    /// <param name="mayActFrom">Whether the hero can act from the first point on the goal at the second. Null if he always can within his reach.</param>
    Errand(Func<Vector3?> aim, float reach, Action act, Func<Vector3, Vector3, bool>? mayActFrom) =>
        (this.aim, this.reach, this.act, this.mayActFrom, legs) = (aim, reach, act, mayActFrom, new OwnLegs(mayActFrom));

    internal static void GoTo(BaseUnit unit, float reach, Action talk) => GoTo(() => unit.CanUseRes ? unit.LocalPosition : null, reach - Nearer, talk);

    /// <summary>Sends the hero to a goal. A player who is steering the hero at the moment is told to go nearer himself.</summary>
    internal static void GoTo(Func<Vector3?> aim, float reach, Action act, Func<Vector3, Vector3, bool>? mayActFrom = null)
    {
        if (Doing.IsSteered) GuiUtils.ShowMessage(MessageConfig.NoCastSkillAim);
        else Doing.Begin(new Errand(aim, reach, act, mayActFrom));
    }

    public override bool Step(PlayerUnit hero)
    {
        if (aim() is not { } place) return false;
        var isThere = BaseUnitUtils.GetXZDistance(hero.LocalPosition, place) < reach && mayActFrom?.Invoke(hero.LocalPosition, place) != false;
        if (!isThere) return legs.WalkTo(place);
        Doing.Stop();
        act();
        return false;
    }
}
