using System;

namespace Jq.ConfigGen;

/// <summary>What a blow costs the fighter who is hit, and the equipment of both fighters. Client and server use the same formulas.</summary>
/// <param name="From">The first slot whose equipment wears. Slots are numbered as in <c>UserHero.equipSlot…</c>.</param>
/// <param name="To">The last slot whose equipment wears.</param>
/// <param name="Loss">Points of durability that each of these pieces loses.</param>
public readonly record struct BlowCost(int From, int To, int Loss)
{
    const int Hat = 1, Shoes = 4, Weapon = 6;

    public static BlowCost OfAttacker(SkillConfig skill) => new(Weapon, Weapon, (int)skill.SelfDurableReduce);
    public static BlowCost OfVictim(SkillConfig skill) => new(Hat, Shoes, (int)skill.TargetDurableReduce);

    /// <summary>Whether blows wear the item down. Some equipment lasts for ever.</summary>
    public static bool Wears(int item) => ItemConfig.GetConfig((uint)item) is not { Durable: false };

    /// <summary>The hit points that a blow costs. Every blow costs at least one.</summary>
    /// <param name="times">How many times heavier than usual the blow is, for example because it comes from a sneaking hero.</param>
    public static float Damage(float attack, float defence, float share, float times, float extra = 0) => Math.Max(1, (attack - defence) * share * times + extra);
}
