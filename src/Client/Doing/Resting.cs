using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>
/// The hero lies in a bed or stands under a shower, for as long as his unit has the state for it. <see cref="Build.FurnitureUse"/> shows it.
/// </summary>
sealed class Resting(Row state) : Activity
{
    internal static readonly Cover Bed = new("the bed", static () => Doing.Now is Resting ? Way.All : null, static () => { Doing.Stop(); return true; });

    readonly double begun = Clock.RealNow;
    bool isWolf, hasLetGo;

    public override bool GoesOnBehindWindows => true;

    public override void Begin(PlayerUnit hero) => isWolf = hero.transformationState;

    /// <summary>The hero rests until the state ends, the player wants to go, or the hero takes another shape, which can't lie in a bed.</summary>
    public override bool Step(PlayerUnit hero) => hero.StateMachine.HasState(state) && hero.transformationState == isWolf && !WantsToGo;

    public override void End(PlayerUnit hero) => hero.StateMachine.RemoveState(state);

    /// <summary>
    /// Whether the player wants to go on. The stick is hidden meanwhile, so a click on the ground
    /// counts too. Keys and touches that began before the hero lay down don't count.
    /// </summary>
    bool WantsToGo
    {
        get
        {
            hasLetGo |= WalkKeys.Wish == Vector2.Zero;
            return hasLetGo && (WalkKeys.Wish != Vector2.Zero || Touches.All.Any(touch => touch.StartTime > begun && !touch.OverUI));
        }
    }
}
