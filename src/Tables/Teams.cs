namespace Jq.ConfigGen;

/// <summary>Which heroes are friends: each clan is a team, and a hero without a clan is a team of his own.</summary>
static class Teams
{
    /// <summary>The team of creatures and strangers, who are nobody's friends.</summary>
    public const uint None = 0;

    /// <summary>The first clan's team. The numbers below are those of players.</summary>
    const uint FirstClan = 500_000_000;

    /// <param name="clan">The player's clan; 0 when he has none.</param>
    public static uint Of(long player, int clan) => clan == 0 ? (uint)player : FirstClan + (uint)clan;

    /// <summary>Whether two teams are friends, who never harm each other.</summary>
    public static bool AreFriends(uint one, uint other) => one == other && one != None;
}
