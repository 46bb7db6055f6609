using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>The hero lies in a bed or stands under a shower, for as long as his unit has that state. <see cref="Build.FurnitureUse"/> shows it.</summary>
sealed class Resting(Row state) : Activity
{
    internal static readonly Cover Bed = new("the bed", static () => Doing.Now is Resting ? Way.AnyKey | Way.Click : null, static () => { Doing.Stop(); return true; });

    bool isWolf;

    public override bool GoesOnBehindWindows => true;

    public override void Begin(PlayerUnit hero)
    {
        isWolf = hero.transformationState;
        if (state == Row.Sleep) HeroMgr.RemarkWhenSeen(ChatConfig.ASLEEP);
    }

    /// <summary>
    /// The hero rests until the state ends or he changes his shape, since the new one doesn't fit the pose. Any press by the player gets him up.
    /// </summary>
    public override bool Step(PlayerUnit hero) => hero.StateMachine.HasState(state) && hero.transformationState == isWolf;

    public override void End(PlayerUnit hero) => hero.StateMachine.RemoveState(state);
}
