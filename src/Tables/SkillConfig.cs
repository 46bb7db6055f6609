using System;

namespace Jq.ConfigGen;

public partial class SkillConfig
{
    /// <summary>How many seconds after its use the skill can be used again.</summary>
    public float Rest => Math.Max(RestTime, Cooldown);

    /// <summary>Whether the skill reaches that many metres. A row without a "Range" sets no limit.</summary>
    public bool Reaches(float gap) => Range <= 0 || gap <= Range;
}
