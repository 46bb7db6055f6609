using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>The hero crouches or stands up again, and carries on with what he is doing. Only "Auto" ends, since it doesn't sneak.</summary>
sealed class Sneaking : Activity
{
    public override bool IsInPassing => Doing.Now is not AutoPlay;

    /// <summary>
    /// A hit gives the hero away, so he can't crouch during an attack. While an enemy is chasing him, the wish is refused, and "Auto" goes on;
    /// otherwise he just finishes his attack first.
    /// </summary>
    public override Refusal? Objection(PlayerUnit hero)
    {
        var stroke = MidAttack.Of(hero);
        return (stroke != null || Doing.Now is AutoPlay) && FightManager.IsHunted ? Refusal.Of(MessageConfig.NoActionInState) : stroke;
    }

    public override void Begin(PlayerUnit hero)
    {
        var states = hero.StateMachine;
        var sneaks = states.HasState(States.Sneak);
        if (Data.IsInPvpRaid) states.SendToServerRaiseEvent(sneaks ? UnitState.StandUp : UnitState.CanSneak);
        else if (sneaks) states.RemoveState(States.Sneak);
        else states.RaiseEvent(UnitState.CanSneak);
    }

    public override bool Step(PlayerUnit hero) => false;
}
