using System;

namespace Jq.ConfigGen;

public partial class EnemyAIConfig
{
    /// <summary>How far such a creature can see a hero when friends are together, and how far away it loses sight of a foe.</summary>
    public float FarSight => Math.Max(ViewRadius, LeaveViewRadius);
}
