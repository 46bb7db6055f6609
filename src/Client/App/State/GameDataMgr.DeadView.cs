namespace Mox.Engine;

partial class GameDataMgr
{
    public bool isOpenDeadView, noShowRaidFailAndChangeView, isCameraTrueGray, isScreenLock;
    public uint deadViewTeamIndex;
}
