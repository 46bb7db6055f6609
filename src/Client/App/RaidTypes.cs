namespace Mox.Engine;

/// <summary>Values of the raid table's columns Type and RaidType. Scripts know them all as Jq.Game.RaidType.</summary>
static class RaidTypes
{
    public const uint Pve = 1, Pvp = 2, PveShare = 3, Town = 5, PvpPrepare = 7;
}
