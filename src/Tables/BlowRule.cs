namespace Jq.ConfigGen;

/// <summary>
/// Decides which people a hero's blow hurts when it reaches them. Anything that isn't a person, such as a creature, is hurt by every blow that
/// reaches it. Client and server use the same rule, for every weapon and skill.
/// </summary>
static class BlowRule
{
    /// <param name="isMeant">Whether the player was aiming at that person when he pressed.</param>
    /// <param name="haveQuarrel">Whether a deliberate blow has landed between the two no longer ago than <see cref="FightRule.Quarrel"/>. The server
    /// counts only blows against the player, since it doesn't know which opponents he has let go.</param>
    /// <param name="areFriends">Whether the two are in the same clan. Friends never harm each other.</param>
    /// <param name="isTruce">Whether people can't harm each other in that place, as in the Barrow.</param>
    public static bool Hurts(bool isMeant, bool haveQuarrel, bool areFriends, bool isTruce) => !isTruce && !areFriends && (isMeant || haveQuarrel);
}
