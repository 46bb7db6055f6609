using MsgType = Mox.GUI.BubbleMsg.BubbleMsgPanel.MsgType;

namespace Mox.Utils;

// Shows messages and dialogues. These methods do nothing while the panel that they need doesn't exist.
public static partial class GuiUtils
{
    const string NoticeTitle = "1000266", ConnectionLostText = "1000280", LoggedInElsewhereText = "1009013";
    const string ReconnectText = "1009010", LogOutText = "1009011";
    const string NoConnectionText = "1009024", TryAgainText = "1009025", CancelText = "1009026";

    /// <summary>Shows a number over a unit.</summary>
    /// <param name="hurtType">0 for a normal hit, 1 for a critical one; other values show nothing.</param>
    public static void ShowBubbleUnitMsg(BaseUnit? unit, string context, bool isAddHp, int hurtType)
    {
        if (unit == null || hurtType is not (0 or 1)) return;
        var isCritical = hurtType == 1;
        var type = (unit.Pid == Data.myId, isAddHp) switch
        {
            (true, true) => isCritical ? MsgType.MY_UNIT_HP_ADD_CRI : MsgType.MY_UNIT_HP_ADD,
            (true, false) => isCritical ? MsgType.MY_UNIT_HP_REDUCE_CRI : MsgType.MY_UNIT_HP_REDUCE,
            _ => isCritical ? MsgType.ENEMY_UNIT_HP_REDUCE_CRI : MsgType.ENEMY_UNIT_HP_REDUCE,
        };
        GuiMgr.Instance.bubbleMsgPanel?.AddBubbleMsg(type, unit, context);
    }

    /// <summary>Shows a short text beside the hero, such as what he has gained, or why he can't do something.</summary>
    public static void ShowFixedBubbleMsg(string context, bool isError) =>
        GuiMgr.Instance.bubbleMsgPanel?.AddBubbleMsg(isError ? MsgType.ERROR : MsgType.ITEM_ADD, null, context);

    /// <summary>Shows a text of the game at the top of the screen, by the text's number.</summary>
    internal static void ShowNotice(string textId, params object?[] values) =>
        GuiMgr.Instance.bubbleMsgPanel?.LuaAddBillBoardMsg(Language.LanguageString.GetLang(textId, values));

    /// <summary>Shows a text of the game about something that the player hasn't just asked for. Such texts appear one after the other.</summary>
    internal static void ShowNews(string textId, params object?[] values) =>
        GuiMgr.Instance.bubbleMsgPanel?.AddNews(Language.LanguageString.GetLang(textId, values));

    /// <summary>Shows a text of the game quietly, at the lower edge.</summary>
    internal static void ShowAside(string textId)
    {
        if (GuiMgr.Instance.displayMgr is { } display) LuaUtils.CallLuaFunction("Aside", display, Language.LanguageString.GetLang(textId));
    }

    /// <summary>Shows a row of the table Message. Some rows are not shown again within a short time.</summary>
    internal static void ShowMessage(uint id)
    {
        if (GuiMgr.Instance.displayMgr is { } display) LuaUtils.CallLuaFunction("ShowMessage", display, id);
    }

    public static void PlayUIHurtEffect() => GuiMgr.Instance.hurtEffectPanel?.ShowHurtEffect();

    /// <summary>Opens a dialogue. Some rows of the table Dialog have no text, and just run an action.</summary>
    public static void ShowDialog(uint diaId)
    {
        LogUtils.Debug("ShowDialog", diaId);
        if (DialogConfig.GetConfig(diaId) is not { } row) return;
        if (string.IsNullOrEmpty(row.CurrAction))
        {
            ShowDialog(diaId, null, null);
            return;
        }
        EventConstants.DIALOG_HIDE.Send();
        Data.PauseGame(false);
        GUI.Dialog.DialogScript.ExecuteRow(row.CurrAction, diaId);
    }

    public static void ShowDialog(uint showDiaId, List<uint>? optionDiaIds, List<string>? optionNames)
    {
        DialogOptionsPanel.Offer(showDiaId, optionDiaIds, optionNames);
        EventConstants.DIALOG_SHOW.Send(showDiaId);
        PanelManager.CheckShow(PanelId.DIALOG, showDiaId);
    }

    /// <summary>Opens a dialogue that the player hasn't asked for, as soon as he isn't busy. It is dropped if he leaves the place first.</summary>
    /// <param name="meetsHim">Whether the hero has walked into the dialogue. It then begins there and then, even if the player is still holding a key to
    /// walk.</param>
    internal static void ShowDialogWhenCalm(uint diaId, bool meetsHim = false) =>
        Unasked.Instance.Ask(PanelId.DIALOG, diaId, () => ShowDialog(diaId), Unasked.Here(), meetsHim);

    /// <summary>
    /// Asks the player whether to go on connecting, after the client has tried by itself and failed. The question closes by itself once it is connected.
    /// </summary>
    public static void ShowReconnectMessage()
    {
        if (MoxMain.Instance is { HasEnterGame: true }) AskToReconnect(ConnectionLostText);
        else AskToConnect(NoConnectionText, TryAgainText, CancelText);
    }

    /// <summary>Tells the player that his account is now in use elsewhere. If he reconnects, the other device is logged out.</summary>
    internal static void ShowLoggedInElsewhere() => AskToReconnect(LoggedInElsewhereText);

    internal static void AskToReconnect(string why) => AskToConnect(why, ReconnectText, LogOutText);

    static void AskToConnect(string why, string yes, string no)
    {
        EventConstants.HIDE_WAITING_PANEL.Send();
        new MessageBox(NoticeTitle, why) { Yes = yes, No = no, HasToChoose = true, Answered = ConnectOrLeave }.Show();
    }

    static void ConnectOrLeave(bool connect)
    {
        if (!connect)
        {
            Data.LogOut();
            return;
        }
        // The game may have reconnected by itself since it asked. Other people's scripts may leave the question open.
        if (Data is { IsReconnect: false, tcpClient.Connected: true }) return;
        // Before the player is asked again, the client tries as often as before.
        Data.connectCounts = 0;
        Data.Login(false, LocalServer.Instance.IsRunning);
    }

    public static void ShowDisconnectMessage(bool noTip) => Data.Login(false, noTip);

    public static void PlayLevelUpEffect(uint levelNum)
    {
        if (NoticeUIMsgQueue.Instance is not { } queue) return;
        queue.levelRecord = levelNum;
        queue.CheckShowQueue(NoticeUIMsgQueueType.LEVEL_UP);
        PanelManager.CheckShow(PanelId.STATE_MSG, new object[] { (int)StateMsgPanel.StateMsgType.LEVEL_UP });
    }

    // These show nothing by design. Scripts of other worlds may call them too.
    public static void ShowHurtMsg(BaseUnit? unit, float damage) { }
    public static void ShowHurtMsg(BaseUnit? unit, DamageData? damage) { }
    public static void ShowHealMsg(BaseUnit? unit, int healValue, bool isCirt) { }
    public static void ShowProtectFriendlyHurtMsg(BaseUnit? unit) { }
    public static void ShowBuffBubbleMsg(BaseUnit? unit, uint buffId) { }
    public static void ShowTextBubbleMsg(BaseUnit? unit, string context) { }
    public static void PlayMusic(uint effectId) { }
    public static void RefreshBattleState() { }
}
