using System.Linq;

namespace Jq.ConfigGen;

public partial class BuffConfig
{
    /// <summary>
    /// How many times faster the buff makes a fighter. Each value in "BuffStatFactor" multiplies the attribute at the same position in
    /// "BuffStatFactorId": speed or another.
    /// </summary>
    public float Pace => BuffStatFactorId.Zip(BuffStatFactor).Where(stat => stat.First != 0 && stat.First == AttributeNameConfig.Speed)
        .Aggregate(1f, (pace, stat) => pace * stat.Second);

    /// <summary>The buff that a blow with this hurt effect leaves behind; null for most.</summary>
    public static BuffConfig? LeftBy(uint hurtTemplate) => GetConfig(HurtEffectConfig.GetConfig(hurtTemplate)?.LeavesBuff ?? 0);
}
