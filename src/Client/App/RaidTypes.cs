namespace Mox.Engine;

/// <summary>Values of the columns Type and RaidType of the raid table. Scripts know them as Jq.Game.RaidType.</summary>
static class RaidTypes
{
    public const uint Pve = 1, Pvp = 2, PveShare = 3, Town = 5, PvpPrepare = 7;
}
