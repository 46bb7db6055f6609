namespace Mox.Engine;

partial class GameDataMgr
{
    public const double delayQuitGameTime = 2.0;
    public const string SHUTDOWN_NOTICE_TIME_NAME = "SHUTDOWN_NOTICE";

    public UserProfile? myProfile;
    public EnergyInfo? _energyInfo;
    public bool canChangeNameFree;
    public int GetEnergyByTutorialTime;
    /// <summary>Whether the account has played with a newer client than this one.</summary>
    public bool HasEnteredNewerVersion;
    public double startCalcQuitTime;
    /// <summary>The time at which the server will go down for maintenance; -2 if none is announced.</summary>
    public int targetShutdownNoticeTime = -2;
    /// <summary>Whether this is a build for reviewers, which has no sound, gifts, shop badges or choice of language. Scripts of other worlds may set it.</summary>
    public bool IsReviewPkg;

    /// <summary>The row of the player's hero; null before the login.</summary>
    internal JobConfig? MainJob => JobConfig.GetConfig((uint)(myProfile?.mainHeroId ?? 0));

    public EnergyInfo? energyInfo
    {
        get => _energyInfo;
        set
        {
            _energyInfo = value;
            if (value != null) value.CurEnergy = value.actionEnergy;
            EventConstants.PLAYER_ENERGY_CHANGE.Send();
        }
    }

    public long GetTotalGold() => myProfile == null ? 0 : myProfile.freeGold + myProfile.paidGold;
    public bool IsGoldEnough(int compareNum) => GetTotalGold() >= compareNum;

    public void UpdateUserGold(UserGoldResp goldData)
    {
        if (myProfile == null) return;
        myProfile.freeGold = goldData.freeGold;
        myProfile.paidGold = goldData.paidGold;
        EventConstants.PLAYER_GOLD_CHANGE.Send();
    }

    public void SendBuyVitalityMessage(int itemID, int itemCount, int costGold)
    {
        LogUtils.Debug("Nyan");
        var item = new ItemSpec { itemId = itemID, itemCount = itemCount };
        SendData(new BuyItemReq { item = item, gold = costGold }, ClientRequestId.BUY_ITEM);
    }

    public void ChangeNameHandle(string newName)
    {
        if (string.IsNullOrEmpty(newName) || myProfile == null) return;
        myProfile.name = newName;
        // In the next scene, the hero's unit takes its name from here.
        HeroMgr.Instance.MainHero?.name = newName;
        AIhelpService.Instance?.SetUserName(newName);
        Chat.ChatController.Instance?.UpdateUserInfo(newName);
        EventConstants.PLAYER_NAME_CHANGE.Send();
    }

    public void SendMessageGetTutorialEnergy() => SendData(new IntInfo(), ClientRequestId.GAIN_ENGRY_BY_TUTORIAL);

    public void OnReceivTutorialEnergy(int time)
    {
        GetEnergyByTutorialTime = time;
        EventConstants.MESSAGE_MANDATORY_GET_ENERGY.Send();
    }
}
