namespace Nerrin.Server;

static class Damages
{
    /// <param name="target">The fighter who is struck; null for a building, which has no defence.</param>
    public static float Damage(this HurtRule rule, Fighter attacker, Fighter? target, float sneak = 1) =>
        BlowCost.Damage(attacker.Attack(rule.IsMagic), target?.Defence(rule.IsMagic) ?? 0, rule.Share, sneak);
}
