namespace Nerrin.Server;

static class Damages
{
    /// <summary>Heroes hurt each other half as much as they hurt creatures, so that a beginner has time to see his attacker, and to run.</summary>
    const float AmongHeroes = 0.5f;

    /// <param name="target">The fighter who is struck; null for a building, which has no defence.</param>
    public static float Damage(this HurtRule rule, Fighter attacker, Fighter? target, float sneak = 1) =>
        BlowCost.Damage(attacker.Attack(rule.IsMagic), target?.Defence(rule.IsMagic) ?? 0, rule.Share, attacker is HeroFighter && target is HeroFighter ? AmongHeroes : sneak);
}
