namespace Jq.ConfigGen;

public partial class SkillConfig
{
    /// <summary>Whether the skill reaches over so many metres. A row without a "Range" sets no limit.</summary>
    public bool Reaches(float gap) => Range <= 0 || gap <= Range;
}
