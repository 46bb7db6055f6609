namespace Jq.ConfigGen;

/// <summary>How a skill hurts, and who it hits. The client's damage scripts and the server use the same rules.</summary>
/// <param name="Share">How much of the attacker's strength goes into the blow.</param>
/// <param name="Radius">The radius of the struck area around the attacker; 0 for a blow at a single target.</param>
/// <param name="Angle">How many degrees the struck area extends to either side of the attacker's front.</param>
readonly record struct HurtRule(bool IsMagic, float Share, float Radius, float Angle)
{
    const float Everywhere = 180;
    const uint Flying = 2;

    /// <summary>A swing reaches this many metres farther than the table says: both fighters may have taken a step that the other's client hasn't seen yet.</summary>
    public const float Slack = 1.5f;

    /// <summary>The rule of that skill; null if it hurts nobody, in which case the table Blow has no row for it.</summary>
    public static HurtRule? Of(uint skill) => BlowConfig.GetConfig(skill) is not { } row ? null
        : new(row.IsMagic, row.Share > 0 ? row.Share : 1, row.Radius, row.Angle > 0 ? row.Angle : Everywhere);

    /// <summary>
    /// Whether a blow still hits its target when it lands. An arrow always does; the target can step away from a swing, and out of an
    /// area that a creature has marked.
    /// </summary>
    /// <param name="gap">The metres between the two, measured as for ranges.</param>
    /// <param name="fromMark">How far the target is from the centre of the marked area; null if there is none.</param>
    public static bool Finds(SkillConfig skill, float gap, float? fromMark) =>
        fromMark is { } metres ? metres <= skill.MarkRadius : skill.AttackType == Flying || skill.Reaches(gap - Slack);
}
