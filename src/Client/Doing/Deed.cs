namespace Mox.Engine;

/// <summary>
/// Something that the hero does in an instant, such as talking to an NPC or looking into an open crate. Other classes show the result. Both functions
/// must look the target up by its id, since a lost connection may recreate everything in the place while he is on his way.
/// </summary>
/// <param name="objection">Why he can't do it now; null if he can.</param>
/// <param name="target">The id of the person or object; 0 if there is none.</param>
sealed class Deed(Func<PlayerUnit, Refusal?> objection, Action act, long target = 0, bool whileRiding = false, bool helpsAuto = false) : Activity
{
    public override long Target => target;

    public override bool GoesWithRiding => whileRiding;
    public override bool HelpsAuto => helpsAuto;

    /// <summary>Something that the hero can do only within reach of a place.</summary>
    public static Deed At(Vector3 place, float reach, Action act) =>
        new(hero => TooFar.ToReach(place, reach, hero), act);

    public override Refusal? Objection(PlayerUnit hero) => objection(hero);
    public override Activity Anew => this;
    public override void Begin(PlayerUnit hero) => act();
    public override bool Step(PlayerUnit hero) => false;
}
