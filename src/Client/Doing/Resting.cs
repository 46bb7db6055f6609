using System.Linq;
using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>He lies in a bed or stands under a shower, as long as his unit has that state. <see cref="Build.FurnitureUse"/> shows it.</summary>
sealed class Resting(Row state) : Activity
{
    readonly double begun = Clock.RealNow;
    bool isWolf, hasLetGo;

    public override bool GoesOnBehindWindows => true;

    public override void Begin(PlayerUnit hero) => isWolf = hero.transformationState;

    /// <summary>He gets up in another shape, which knows nothing of the bed.</summary>
    public override bool Step(PlayerUnit hero) => hero.StateMachine.HasState(state) && hero.transformationState == isWolf && !WantsToGo;

    public override void End(PlayerUnit hero) => hero.StateMachine.RemoveState(state);

    /// <summary>The stick is hidden meanwhile, so a click on the ground says it as well; what was pressed before says nothing.</summary>
    bool WantsToGo
    {
        get
        {
            hasLetGo |= WalkKeys.Wish == Vector2.Zero;
            return hasLetGo && (WalkKeys.Wish != Vector2.Zero || Touches.All.Any(touch => touch.StartTime > begun && !touch.OverUI));
        }
    }
}
