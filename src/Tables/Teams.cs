namespace Jq.ConfigGen;

/// <summary>Who is whose friend: a clan is one team, and a hero without a clan one of his own.</summary>
static class Teams
{
    /// <summary>Of creatures and strangers. It makes no friends.</summary>
    public const uint None = 0;

    /// <summary>Beyond the numbers of all players.</summary>
    const uint FirstClan = 500_000_000;

    /// <param name="clan">0 for who is in none.</param>
    public static uint Of(long player, int clan) => clan == 0 ? (uint)player : FirstClan + (uint)clan;

    /// <summary>They lock each other only by choice, and a blow that was meant for somebody else does them nothing.</summary>
    public static bool AreFriends(uint one, uint other) => one == other && one != None;
}
