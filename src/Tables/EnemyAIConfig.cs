using System;

namespace Jq.ConfigGen;

public partial class EnemyAIConfig
{
    /// <summary>How far such a creature sees a hero when friends are together, and how far it keeps a foe in view.</summary>
    public float FarSight => Math.Max(ViewRadius, LeaveViewRadius);
}
