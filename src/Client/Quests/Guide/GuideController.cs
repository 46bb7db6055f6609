namespace Mox.Controller;

/// <summary>
/// Leads a new player from goal to goal, as the table Guide lists them, and counts what he does for each. Our own server does that itself, and remembers it.
/// </summary>
public sealed partial class GuideController : Singleton<GuideController>
{
    const string GoalPanel = "noviceCollectionPanel", GoalObject = "NoviceCollectionPanel";
    const float NextStepSeconds = 1.3f, EffectSeconds = 2.1f;
    internal const int GuideNpc = 14900001;

    /// <summary>Completed steps that the player has yet to see end: one after the other, and not while the HUD is hidden.</summary>
    readonly Queue<GuideData> willShowToUser = [];
    GuideData? _guideData;
    Coroutine? checkCoroutine, announcement;

    /// <summary>After this many seconds the player counts as having read the window with his reward, since a danger may close it without an answer.</summary>
    const double LongestRead = 60;
    double rewardIsReadBy;

    /// <summary>A new step isn't checked before that time, so that the player sees the old one end.</summary>
    double checksFrom;

    /// <summary>Used by scripts only.</summary>
    public bool showPanel;

    /// <summary>Whether the server would hear that a step has ended. While the line is lost, a step that is done waits.</summary>
    static bool IsHeard => Data.tcpClient.Connected && NetworkManager.Instance!.finishLogin;
    static bool IsHudShown => GuiMgr.Instance.uiTrans.OrNull()?.Object.ActiveSelf == true;

    public GuideController()
    {
        EventConstants.MESSAGE_ON_CLOSE_LOADING.Listen(CheckState);
        EventConstants.MESSAGE_ENTER_CLAN_STATE_UPDATE.Listen(_ => UpdateAndCheckState());
        EventConstants.DIALOG_HIDE.Listen(OnDialogEnd);
        PlayerChange.Clears(Forget);
    }

    static void Panel(string function, params ReadOnlySpan<object?> args) => GuiMgr.Instance.CallLuaUIMgrParamFunction(GoalPanel, function, args);

    public GuideData? GetCurrentGuideData() => _guideData;

    /// <summary>The step that the HUD shows. One whose end the player has yet to see comes before the present one.</summary>
    public GuideData? ShownStep => willShowToUser.TryPeek(out var done) ? done : _guideData;

    public bool IsTaskRelatedItem(int type, int itemId) => _guideData?.IsTaskRelatedItem(type, itemId) == true;

    public void OnLogin(int questId)
    {
        // After a lost connection the server names the same step again, which goes on.
        if (_guideData?.guideConfigId == questId) return;
        Forget();
        if (questId == 0) UpdateQuestProgress(questId = Prefs.GetInt(string.Format(null, PlayerPrefsKeyConstants.GUIDE_TIP_KEY, Data.myId)));
        if (Data.myProfile == null) LogUtils.Error("use me after myProfile data");
        else if (HeroMgr.Instance.MainHero == null) LogUtils.Error("use me after hero data");
        else
        {
            if (questId == 0 && GuideConfig.count > 0) UpdateQuestProgress(questId = (int)GuideConfig.GetConfigByIndex(0).Id);
            Begin((uint)questId);
        }
    }

    /// <summary>
    /// Begins that step, or the first one after it that the player can do here: the others are passed over, and bring no reward. The guide ends if they lead
    /// in a circle.
    /// </summary>
    void Begin(uint step)
    {
        checksFrom = Clock.UnscaledTime + NextStepSeconds;
        for (HashSet<uint> passed = []; passed.Add(step); step = _guideData.guideConfig!.NextId)
        {
            if (passed.Count > 1) UpdateQuestProgress((int)step);
            _guideData = GuideData.Of(step);
            if (_guideData is not { IsBeyondServer: true }) return;
        }
        _guideData = null;
    }

    /// <summary>Takes over how much the player has done for his step, which our own server tells among his quests.</summary>
    internal void Take(UserQuestList? list)
    {
        if (_guideData is not { } step || list?.userQuest.Find(entry => entry.questId == step.guideConfigId) is not { } told) return;
        step.Take(told.amount);
        CoroutineMgr.Instance.StartCoroutine(CheckCheckState((float)(checksFrom - Clock.UnscaledTime)));
    }

    /// <summary>To be called when the player has done something for which a step may ask, such as to beat that kind of enemy.</summary>
    /// <param name="type">A value of <see cref="GoalKind"/>.</param>
    internal void Count(int type, int thing)
    {
        _guideData?.Count(type, thing);
        // The server has to hear of the deed before it hears of the next step.
        CoroutineMgr.Instance.StartCoroutine(CheckCheckState(NextStepSeconds));
    }

    /// <summary>Called at logout, since another player may log in next.</summary>
    internal void Forget()
    {
        CoroutineMgr.Instance.CancelCoroutine(announcement);
        rewardIsReadBy = 0;
        GatherMgr.Instance.CurrentGatherConfigId = 0;
        _guideData = null;
        willShowToUser.Clear();
        GuideLineMgr.Instance.DeleteCurGuideLine();
    }

    public void UpdateAndCheckState()
    {
        _guideData?.Update();
        CheckState(null);
    }

    /// <summary>A talk counts when it has been heard to its end.</summary>
    void OnDialogEnd(Message ended)
    {
        if (ended.Body is not uint last || _guideData is not { guideType: GoalKind.Talk } step) return;
        // Whom the player has called over doesn't stand before him.
        var npc = (int)(QuestJournal.PartnerIn(last) is not 0 and var partner ? partner : GuiMgr.Instance.activeNpcId);
        if (step.configId != npc && !step.IsTaskRelatedItem((int)GoalKind.Talk, npc)) return;
        step.owneNum = step.configNum;
        CheckState(null);
    }

    public void CheckState(Message? msg)
    {
        if (_guideData is not { } step) return;
        if (RaidUtils.CheckInWorldRaid(Data.CurrentRaidId)) GuideLineMgr.Instance.DeleteCurGuideLine();
        else GuideLineMgr.Instance.CreateGuideLine(step.guideConfigId);
        // While a crate is open, the reward waits: it would take the room of what the player is still taking out.
        if (step.ChceckIsComplete() && IsHeard && !PanelManager.IsPanelOpened(PanelId.BOX)) CompleteAndFindNext();
        else Panel("UpdateUi", ShownStep);
    }

    public IEnumerator CheckCheckState(float delayTime)
    {
        yield return Unscaled(delayTime);
        CheckState(null);
    }

    static Coroutine Unscaled(float seconds)
    {
        return CoroutineMgr.Instance.StartCoroutine(Until(Clock.UnscaledTime + seconds));

        static IEnumerator Until(double end)
        {
            while (Clock.UnscaledTime < end) yield return null;
        }
    }

    void CompleteAndFindNext()
    {
        if (_guideData is not { guideConfig: { } row } step) return;
        // The step is cleared first, since what happens at its end could otherwise complete it a second time.
        _guideData = null;
        GuideLineMgr.Instance.DeleteCurGuideLine();
        if (step.IsMutiOrConditionGuide() && !string.IsNullOrEmpty(row.CompHint)) CoroutineMgr.Instance.StartCoroutine(Advise(step, row.CompHint));
        RunEndActions(row);
        willShowToUser.Enqueue(step);
        UpdateQuestProgress((int)row.NextId);
        Begin(row.NextId);
        showNpcHud();
        if (_guideData != null) CoroutineMgr.Instance.StartCoroutine(CheckCheckState(NextStepSeconds));
        else LogUtils.Debug("_currentGuide == null");
    }

    /// <summary>
    /// Tells the player what to do with what the step has brought him, as soon as he can read it and do it: not over a window or a dialogue, and not on the
    /// map. If he has used it up or put it on by then, he needs no advice.
    /// </summary>
    static IEnumerator Advise(GuideData step, string advice)
    {
        var player = Data.myId;
        while (Data.myId == player && !IsTime()) yield return null;
        if (Data.myId == player && step.HasGain) GuiUtils.ShowNews(advice, step.guideType == GoalKind.Own ? [step.owneNum, step.configNum] : []);

        // Among other things, the advice waits until the player lets go of the keys: he may just be opening the map.
        static bool IsTime() => !RaidUtils.CheckInWorldRaid(Data.CurrentRaidId) && (Calm.Peace | Calm.Silence | Calm.View | Calm.Hands).Reigns();
    }

    void RunEndActions(GuideConfig row)
    {
        if (!string.IsNullOrEmpty(row.QuestEvent)) GuideOverEvent(row.QuestEvent);
        GuideOverAIEvent(row.AIEvent, row.ActionZone);
        if (row.DialogActionId == 0 && !string.IsNullOrEmpty(row.Rewards)) GuideOverGetRequest((int)row.Id);
        else if (row.DialogActionId != 0 && row.Type != GoalKind.Talk)
            PanelManager.ShowWhenCalm(PanelId.NPC_CHATDIALOG, new object?[] { null, false, row.DialogActionId, GuideNpc, row.Id });
    }

    static void UpdateQuestProgress(int questId)
    {
        if (questId > 0) Data.SendData(new IdReq { id = questId }, ClientRequestId.QUEST_PROGRESS);
    }

    public void GuideOverGetRequest(int questId)
    {
        Data.SendData(new GainGuideRewardsReq { guideId = questId }, ClientRequestId.CMD_COMMON_NPC_CHAT_GET_REWARD);
        // Our own server says itself when the player has got his reward. Any other says something only if it refuses.
        if (!Data.ServerKnowsAdditions) announcement = CoroutineMgr.Instance.StartCoroutine(TellUnlessRefused(questId));
    }

    IEnumerator TellUnlessRefused(int questId)
    {
        yield return Unscaled(NextStepSeconds);
        TellOfReward(questId);
    }

    internal void OnRewardRefused() => CoroutineMgr.Instance.CancelCoroutine(announcement);

    /// <summary>
    /// Shows the reward of a step in a window. While the player is still reading that window, further rewards are only shown as short messages.
    /// </summary>
    internal void TellOfReward(int questId)
    {
        if (GuideConfig.GetConfig((uint)questId) is not { } row) return;
        if (Clock.UnscaledTime < rewardIsReadBy)
            GuiMgr.Instance.bubbleMsgPanel?.AddNews(
                $"{LanguageString.GetLang("1009019", [LanguageString.Say(row.Title ?? "")])}   {LanguageString.GetLang("1009020", [ItemText.Describe(row.Rewards)])}");
        else
        {
            rewardIsReadBy = Clock.UnscaledTime + LongestRead;
            ShowMessage(row.Title ?? "", $"{LanguageString.GetLang("1001854")}:\n[ffc06a]{ItemText.Describe(row.Rewards)}[-]", row.Rewards, _ => rewardIsReadBy = 0);
        }
    }

    public void ShowMessage(string title, string message) => ShowMessage(title, message, null, null);

    static void ShowMessage(string title, string message, string? things, Action<bool>? answered) =>
        new MessageBox(title, message) { Things = things, Event = EventConstants.MESSAGE_ON_GETITEM_TO_OPEN_MAILBOX, Filler = "  ", Answered = answered }.ShowWhenCalm();

    public void SetStateConversation(int state, int npcid) =>
        Data.SendData(new NpcDialogueReq { npcId = npcid, state = state }, ClientRequestId.CMD_COMMON_NPC_CHAT_LOCK);

    /// <summary>Marks the NPC to whom the player is to talk.</summary>
    public void showNpcHud()
    {
        if (_guideData is not { guideType: GoalKind.Talk } step) GuiMgr.Instance.CallLuaUIMgrParamFunction("raidHudPanel", "RemoveNpcHud", null);
        else if (GuideLineNpc.Find(step.configId)?.PlayerObj.OrNull() is { } npc)
            GuiMgr.Instance.CallLuaUIMgrParamFunction("raidHudPanel", "AddNpcHud", [step.configId, npc.Object]);
    }

    public void startCheck()
    {
        endCheck();
        checkCoroutine = CoroutineMgr.Instance.StartCoroutine(CheckUI());
    }

    public void endCheck()
    {
        CoroutineMgr.Instance.CancelCoroutine(checkCoroutine);
        checkCoroutine = null;
    }

    /// <summary>Shows the steps that have been completed, as soon as the HUD shows.</summary>
    IEnumerator CheckUI()
    {
        Transform? panel = null;
        var wasAtCrate = false;
        while (true)
        {
            yield return null;
            // What the player has done at a crate waits until he has closed it.
            var isAtCrate = PanelManager.IsPanelOpened(PanelId.BOX);
            if (wasAtCrate && !isAtCrate) CheckState(null);
            wasAtCrate = isAtCrate;
            if (!IsHudShown || (panel = panel.OrNull() ?? GuiMgr.Instance.uiTrans!.FindBelow(GoalObject)) == null) continue;
            var hasPlayed = false;
            while (IsHudShown && willShowToUser.TryDequeue(out var done))
            {
                Panel("UpdateUi", done);
                Panel("PlayQuestCompletedEffect");
                hasPlayed = true;
                yield return Unscaled(EffectSeconds);
            }
            if (hasPlayed && _guideData != null) UpdateAndCheckState();
            else if (hasPlayed && IsHudShown) Panel("HideUi");
            if (IsHudShown && _guideData != null) Panel("CheckItemIsEnough", _guideData);
        }
    }
}
