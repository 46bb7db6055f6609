namespace Mox.Engine;

/// <summary>
/// Something that the hero does in a moment, such as talking to somebody or looking into an open crate. What follows from it is shown by others. Both
/// functions find the person or the thing by its number, since a lost line makes everything in the place anew while he is on his way.
/// </summary>
/// <param name="objection">Why he can't do it now; null if he can.</param>
/// <param name="target">The number of the person or the thing; 0 if there is none.</param>
sealed class Deed(Func<PlayerUnit, Refusal?> objection, Action act, long target = 0, bool whileRiding = false, bool helpsAuto = false) : Activity
{
    public override long Target => target;

    public override bool GoesWithRiding => whileRiding;
    public override bool HelpsAuto => helpsAuto;

    /// <summary>Something that he does within reach of a place.</summary>
    public static Deed At(Vector3 place, float reach, Action act) =>
        new(hero => BaseUnitUtils.GetXZDistance(hero.LocalPosition, place) < reach ? null : new TooFar(place), act);

    public override Refusal? Objection(PlayerUnit hero) => objection(hero);
    public override Activity Anew => this;
    public override void Begin(PlayerUnit hero) => act();
    public override bool Step(PlayerUnit hero) => false;
}
