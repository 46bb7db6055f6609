namespace Mox.Engine;

/// <summary>
/// The hero walks to where he can do what the player wants. An errand ends when he gets there, when the thing can't be done any more, when no path
/// leads there, or when any other activity would end too: see <see cref="Doing.Step"/>.
/// </summary>
sealed class Errand(Activity purpose) : Activity
{
    HeroWalker? legs;

    public Activity Purpose => purpose;

    public override bool GoesOnBehindWindows => purpose.GoesOnBehindWindows;
    public override Activity? Anew => purpose.Anew;
    public override bool WaitsForTalks => true;
    public override bool HelpsAuto => purpose.HelpsAuto;

    public override bool Step(PlayerUnit hero)
    {
        switch (purpose.Objection(hero))
        {
            case TooFar far: return (legs ??= SetOut(far)).WalkTo(far.Place);
            case NotYet: return true;
            case null when Doing.IsUnwatched && !purpose.GoesOnBehindWindows:
                if (hero.State.IsMove) hero.State.OnMoveEnd();
                return true;
            default:
                Doing.Wish(purpose);
                return false;
        }
    }

    static HeroWalker SetOut(TooFar goal)
    {
        EventConstants.ON_PLAYER_NAV_START.Send();
        return new HeroWalker(goal.MayActFrom);
    }

    public override void End(PlayerUnit hero)
    {
        if (legs != null) EventConstants.ON_PLAYER_NAV_END.Send();
    }
}
