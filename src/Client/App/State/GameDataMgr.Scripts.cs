namespace Mox.Engine;

// Values that scripts of other worlds may expect as members of this class.
partial class GameDataMgr
{
    public const double PRECISION = 0.000001;
    public const uint reconnetMax = 3;

    public bool isLoginRes, IsCacheShowQuestClearView, IsInJumpState, IsOnlyShowTestCards = true;
    public int investingItemIndex = -1, playerIcon;
    public ulong m_SelectedUnitID;
    public uint campObserve;
    public bool isChooseObserveUnit, playerControlMove = true, actionConfigNeedRefresh;
}
