namespace Mox.Manager;

/// <summary>The rewards for the first seven days. The server says how many the player has claimed, and when the last one unlocks.</summary>
public sealed partial class LoginActMgr : Singleton<LoginActMgr>
{
    public const int TOTAL_DAY_COUNT = 7;
    public const string LOGIN_ACT_TICK = "LOGIN_ACT_TICK";
    const float timeOffset = 0.05f;
    const int Day = 86400;

    readonly Dictionary<int, SuccessiveLoginConfig> configDataDic = [];
    readonly Ticker ticker;
    int currentDay;
    double endTime;
    bool dataHaveInit;

    public LoginActMgr()
    {
        ticker = new(LOGIN_ACT_TICK, EventConstants.LOGIN_ACT_TICK, OnTick, timeOffset);
        // The next player can't claim anything until his own data arrives.
        PlayerChange.Clears(() => (currentDay, EndTime) = (TOTAL_DAY_COUNT, 0));
        PlaceChange.Clears(DestroyMoveLine);
    }

    static double Now => Data.GetClientSeconds();

    /// <summary>How many rewards the player has claimed.</summary>
    public int CurrentDay => currentDay;

    /// <summary>When the seventh reward unlocks, by the server's clock.</summary>
    public double EndTime
    {
        get => endTime;
        set
        {
            endTime = value;
            if (CanShowLine())
            {
                ticker.Start();
                EventConstants.MESSAGE_LOGIN_ACT_STATE.Send(Countdown);
            }
            else End();
        }
    }

    /// <summary>The time until the next reward unlocks, as text.</summary>
    internal string Countdown => TimeUtils.GetTimeSymbolDesc(TimeUtils.GetLeftSeconds((int)endTime) % Day);

    public bool CanShowLine() => !Data.IsReviewPkg && Now < endTime;
    public bool CanGetGift() => currentDay < TOTAL_DAY_COUNT && GetCanGetDayCount() > currentDay;

    /// <summary>How many rewards are unlocked.</summary>
    public int GetCanGetDayCount() => Now >= endTime ? TOTAL_DAY_COUNT : (int)(TOTAL_DAY_COUNT + (endTime - Now) / -Day);

    public void SendGetRewardReq()
    {
        if (CanGetGift()) Data.SendData(new IntInfo(), ClientRequestId.SEVEN_DAY_REWARD);
    }

    public void OnReceiveSevenDayReward(Day7Status status)
    {
        (currentDay, EndTime) = (status.dd, status.ts);
        EventConstants.MESSAGE_LOGIN_ACT_ITEM_STATE.Send();
        if (IsFirstTime("LoginActPushInit_")) PushMgr.Instance.Check7DaysPush((int)endTime);
    }

    /// <param name="day">The day, counted from 1.</param>
    internal void TellOfReward(int day)
    {
        const string Received = "1001049";
        if (SuccessiveLoginConfig.GetConfig(GetDataById(day)) is not { } row || ItemConfig.GetConfig(row.ItemId) is not { } item) return;
        GuiUtils.ShowNotice(Received, Language.LanguageString.GetLang(item.Name), ShopItemMgr.IsOneOfAKind(item.Categry) ? 1 : row.Num);
    }

    /// <summary>Whether to open the panel after the login: the first time to show the rewards, and after that only if there is one to claim.</summary>
    public bool CheckCanOpenPanel() => !Data.IsReviewPkg && currentDay < TOTAL_DAY_COUNT && (IsFirstTime("LoginActFirstTip_") || CanGetGift());

    static bool IsFirstTime(string what) => WorldMapMgr.IsFirstTime($"{what}{Data.myId}");

    /// <summary>The id of the row for a day from 1 to 7; 0 for other days.</summary>
    public uint GetDataById(int day)
    {
        if (!dataHaveInit) InitConfigData();
        dataHaveInit = true;
        return configDataDic.GetValueOrDefault(day)?.Id ?? 0;
    }

    public void InitConfigData()
    {
        configDataDic.Clear();
        if (GameConfig.SevenDaysLoginList is not { Length: TOTAL_DAY_COUNT } rows)
        {
            LogUtils.Error($"GameConfig.SevenDaysLoginList must name {TOTAL_DAY_COUNT} rows of the table SuccessiveLogin");
            return;
        }
        for (var i = 0; i < rows.Length; i++)
            if (SuccessiveLoginConfig.GetConfig(rows[i]) is { } row) configDataDic[i + 1] = row;
    }

    void OnTick(Message? message)
    {
        if (Now >= endTime)
        {
            End();
            return;
        }
        UpdateLine();
        UpdateHudTarget();
        EventConstants.MESSAGE_LOGIN_ACT_STATE.Send(Countdown);
    }

    void End()
    {
        ticker.Stop();
        EventConstants.MESSAGE_LOGIN_ACT_STATE.Send(TimeUtils.GetTimeSymbolDesc(0));
        DestroyMoveLine();
    }
}
