namespace Mox.Utils;

/// <summary>Says what kind of place a raid is. Every place that a hero can enter is a raid, even his home.</summary>
public static class RaidUtils
{
    public static bool CheckInHomeRaid(uint raidId) => raidId == RaidConfig.Home;
    public static bool CheckInWorldRaid(uint raidId) => raidId == RaidConfig.World;

    /// <summary>Whether the raid is a place for fighting. A raid that is shared with other players counts only while the player's hero is fighting.</summary>
    public static bool CheckInBattleRaid(uint raidType, uint raidId)
    {
        if (raidId == RaidConfig.LingRaid || raidId == RaidConfig.xinshoustart) return false;
        return (RaidType)raidType switch
        {
            RaidType.Pve or RaidType.Pvp => true,
            RaidType.PveShare => FightManager.IsInFight,
            _ => false,
        };
    }
}
