using System.Linq;

namespace Jq.ConfigGen;

public partial class EnemyConfig
{
    const uint Peaceful = 3, OutOfReach = 4;

    /// <summary>Whether creatures and strangers of this kind leave heroes alone unless they are attacked.</summary>
    public bool IsHarmless => Camp is Peaceful or OutOfReach;

    /// <summary>Whether such a creature can neither be selected as a target nor be hit by a blow that strikes an area.</summary>
    public bool IsUntouchable => Camp == OutOfReach;

    /// <summary>The row for this kind of enemy when it meets a hero of that level: this one or, from a certain level on, an elite's.</summary>
    public EnemyConfig RankFor(int level) => this.WithElites().Skip(1).LastOrDefault(rank => rank.Level <= level) ?? this;

    /// <summary>How strong such an enemy is in a fight, on the same scale as heroes.</summary>
    public uint Strength => HeroStrength.Of((int)Hp, Dam, MagDam, PhyDef, MagDef);
}
