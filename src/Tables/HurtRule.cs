namespace Jq.ConfigGen;

/// <summary>How a skill hurts, and whom it hits. The client's damage scripts and the server go by the same rules.</summary>
/// <param name="Share">How much of the attacker's strength goes into the blow.</param>
/// <param name="Radius">The radius of the struck area around the attacker; 0 for a blow at a single target.</param>
/// <param name="Angle">How many degrees the struck area reaches to either side of where the attacker looks.</param>
readonly record struct HurtRule(bool IsMagic, float Share, float Radius, float Angle)
{
    const float Everywhere = 180;
    const uint Flying = 2;

    /// <summary>
    /// A swing reaches so many metres farther than the table says: both fighters may have taken a step that the other's client has not seen yet.
    /// </summary>
    public const float Slack = 1.5f;

    /// <summary>The rule of that skill; null for a skill that hurts nobody, since the table Blow has no row for it.</summary>
    public static HurtRule? Of(uint skill) => BlowConfig.GetConfig(skill) is not { } row ? null
        : new(row.IsMagic, row.Share > 0 ? row.Share : 1, row.Radius, row.Angle > 0 ? row.Angle : Everywhere);

    /// <summary>
    /// Whether a blow at somebody still finds him when it lands. An arrow does so anywhere; he can step away from a swing, and out of an area that a creature has
    /// marked.
    /// </summary>
    /// <param name="gap">The metres between the two, as ranges count them.</param>
    /// <param name="fromMark">How far he stands from the middle of the marked area; null if there is none.</param>
    public static bool Finds(SkillConfig skill, float gap, float? fromMark) =>
        fromMark is { } metres ? metres <= skill.MarkRadius : skill.AttackType == Flying || skill.Reaches(gap - Slack);
}
