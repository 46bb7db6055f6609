namespace Mox.Units;

// While an enemy attacks, it turns with its victim, or it would bite with the back of its head whenever the hero walks round it.
public partial class BaseUnit
{
    /// <summary>
    /// Whether the unit can neither walk nor attack, because a buff has frozen it or lifted it off the ground, or because it is on an escalator,
    /// where the hero couldn't defend himself.
    /// </summary>
    internal bool IsHeld => State.IsFreezeActionTime > 0 || hasFloatingBuff() || Share.EscalatorMove.Carries(this);

    /// <summary>
    /// The victim that the unit is turning with; null if it isn't turning with anyone. The skill's row says whether it may. Players turn their heroes themselves, and
    /// a victim that has been grabbed turns with its holder.
    /// </summary>
    BaseUnit? FacedVictim =>
        ClientData.Type is EntityType.Enemy or EntityType.Robot && Stands && State.CanChangeDirection(false) && !IsHeld && held.Count == 0
        && Data.GetPlayerUnit(lockTargetId) is { IsDead: false } victim ? victim : null;

    void TurnWithVictim()
    {
        if (FacedVictim is { } victim && victim.LocalPosition != LocalPosition) FacingDirection = Angles.Heading(victim.LocalPosition - LocalPosition);
    }
}
