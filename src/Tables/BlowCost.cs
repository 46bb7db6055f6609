using System;

namespace Jq.ConfigGen;

/// <summary>What a blow costs whom it finds, and the gear of both. Client and server reckon alike.</summary>
/// <param name="From">The first place on the body whose piece wears; the places are those of <c>UserHero.equipSlot…</c>.</param>
/// <param name="To">The last one.</param>
/// <param name="Loss">Points of durability that each of these pieces loses.</param>
public readonly record struct BlowCost(int From, int To, int Loss)
{
    const int Hat = 1, Shoes = 4, Weapon = 6;

    public static BlowCost OfAttacker(SkillConfig skill) => new(Weapon, Weapon, (int)skill.SelfDurableReduce);
    public static BlowCost OfVictim(SkillConfig skill) => new(Hat, Shoes, (int)skill.TargetDurableReduce);

    /// <summary>Some gear lasts for ever.</summary>
    public static bool Wears(int item) => ItemConfig.GetConfig((uint)item) is not { Durable: false };

    /// <summary>Hit points. Every blow costs at least one.</summary>
    /// <param name="times">More than 1 when it comes from somebody who sneaks.</param>
    public static float Damage(float attack, float defence, float share, float times, float extra = 0) => Math.Max(1, (attack - defence) * share * times + extra);
}
