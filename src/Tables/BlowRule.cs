namespace Jq.ConfigGen;

/// <summary>
/// Which people a hero's blow hurts when it reaches them. Whoever isn't a person, such as a creature, is hurt by all that reaches him. Client and
/// server go by the same rule, for every weapon and skill.
/// </summary>
static class BlowRule
{
    /// <param name="isMeant">Whether the player meant that person when he pressed.</param>
    /// <param name="haveQuarrel">Whether a blow that was meant has landed between the two, and it is no longer ago than <see cref="FightRule.Quarrel"/>.
    /// The server counts only blows that the player has got, since it doesn't know whom he has let go.</param>
    /// <param name="areFriends">Whether the two are of one clan. Friends never harm each other.</param>
    /// <param name="isTruce">Whether people can't harm each other in that place, as in the Barrow.</param>
    public static bool Hurts(bool isMeant, bool haveQuarrel, bool areFriends, bool isTruce) => !isTruce && !areFriends && (isMeant || haveQuarrel);
}
