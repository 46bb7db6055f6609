namespace Mox.Utils;

/// <summary>What kind of place a raid is.</summary>
public static class RaidUtils
{
    const uint Pve = 1, Pvp = 2, PveShare = 3;

    public static bool CheckInHomeRaid(uint raidId) => raidId == RaidConfig.Home;
    public static bool CheckInWorldRaid(uint raidId) => raidId == RaidConfig.World;

    /// <summary>Whether fights count there. A place shared with others counts only while the own hero fights.</summary>
    public static bool CheckInBattleRaid(uint raidType, uint raidId)
    {
        if (raidType is not (Pve or Pvp or PveShare) || raidId == RaidConfig.LingRaid || raidId == RaidConfig.xinshoustart) return false;
        return raidType != PveShare || GameDataMgr.Instance.myPlayerUnit?.ClientData.HasState((uint)UnitStateConfig.TwoDimRow.FightS) == true;
    }
}
