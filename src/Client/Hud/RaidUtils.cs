namespace Mox.Utils;

/// <summary>What kind of place a raid is.</summary>
public static class RaidUtils
{
    public static bool CheckInHomeRaid(uint raidId) => raidId == RaidConfig.Home;
    public static bool CheckInWorldRaid(uint raidId) => raidId == RaidConfig.World;

    /// <summary>Whether fights count there. A place shared with others counts only while the own hero fights.</summary>
    public static bool CheckInBattleRaid(uint raidType, uint raidId)
    {
        if (raidId == RaidConfig.LingRaid || raidId == RaidConfig.xinshoustart) return false;
        return (RaidType)raidType switch
        {
            RaidType.Pve or RaidType.Pvp => true,
            RaidType.PveShare => GameDataMgr.Instance.myPlayerUnit?.ClientData.HasState((uint)UnitStateConfig.TwoDimRow.FightS) == true,
            _ => false,
        };
    }
}
