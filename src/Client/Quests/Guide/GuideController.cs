namespace Mox.Controller;

/// <summary>
/// Leads a new player from goal to goal in the order of the table Guide, and counts what he does for each one. Our own server also counts that itself, and
/// saves it.
/// </summary>
public sealed partial class GuideController : Singleton<GuideController>
{
    const string GoalPanel = "noviceCollectionPanel", GoalObject = "NoviceCollectionPanel";
    const float NextStepSeconds = 1.3f, EffectSeconds = 2.1f;
    internal const int GuideNpc = 14900001;

    /// <summary>Completed steps whose end the player hasn't seen yet. They are shown one after the other, and only while the HUD is visible.</summary>
    readonly Queue<GuideData> willShowToUser = [];
    GuideData? _guideData;
    Coroutine? checkCoroutine, announcement;

    /// <summary>After this many seconds, the player counts as having read the window with his reward, since danger may close it without an answer.</summary>
    const double LongestRead = 60;
    double rewardIsReadBy;

    /// <summary>The new step isn't checked before this time, so that the player sees the end of the old one.</summary>
    double checksFrom;

    /// <summary>For scripts of other worlds.</summary>
    public bool showPanel;

    /// <summary>Whether the server can be told that a step is complete. Without a connection, the step waits.</summary>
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

    /// <summary>The step that the HUD shows. If the player hasn't seen the end of an earlier step yet, it is that one.</summary>
    public GuideData? ShownStep => willShowToUser.TryPeek(out var done) ? done : _guideData;

    public bool IsTaskRelatedItem(int type, int itemId) => _guideData?.IsTaskRelatedItem(type, itemId) == true;

    public void OnLogin(int questId)
    {
        // After a lost connection, the server names the same step again, which simply continues.
        if (_guideData?.guideConfigId == questId) return;
        Forget();
        if (questId == 0) UpdateQuestProgress(questId = Prefs.GetInt(string.Format(null, PlayerPrefsKeyConstants.GUIDE_TIP_KEY, Data.myId)));
        if (Data.myProfile == null) LogUtils.Error("the guide can't start before the server has sent the player's profile");
        else if (HeroMgr.Instance.MainHero == null) LogUtils.Error("the guide can't start before the server has sent the player's hero");
        else
        {
            if (questId == 0 && GuideConfig.count > 0) UpdateQuestProgress(questId = (int)GuideConfig.GetConfigByIndex(0).Id);
            Begin((uint)questId);
        }
    }

    /// <summary>
    /// Begins that step, or the next one that the player can do on this server. Steps that he can't do are skipped, and bring no reward. If all that follow are
    /// like that, the guide ends.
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

    /// <summary>Takes over the player's progress with his step. Our own server sends it with his quests.</summary>
    internal void Take(UserQuestList? list)
    {
        if (_guideData is not { } step || list?.userQuest.Find(entry => entry.questId == step.guideConfigId) is not { } told) return;
        step.Take(told.amount);
        CoroutineMgr.Instance.StartCoroutine(CheckCheckState((float)(checksFrom - Clock.UnscaledTime)));
    }

    /// <summary>Call this when the player has done something that a step may ask for, such as killing an enemy.</summary>
    /// <param name="type">A value of <see cref="GoalKind"/>.</param>
    internal void Count(int type, int thing)
    {
        _guideData?.Count(type, thing);
        // The server has to be told what the player has done before it is told of the next step.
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

    /// <summary>Talking to somebody counts once the conversation is over.</summary>
    void OnDialogEnd(Message ended)
    {
        if (ended.Body is not uint last || _guideData is not { guideType: GoalKind.Talk } step) return;
        // If the player has called somebody to settle a quest, he isn't standing in front of that NPC, so the quest says who it was.
        var npc = (int)(QuestJournal.PartnerIn(last) is not 0 and var partner ? partner : GuiMgr.Instance.activeNpcId);
        if (step.configId != npc && !step.IsTaskRelatedItem((int)GoalKind.Talk, npc)) return;
        step.owneNum = step.configNum;
        CheckState(null);
    }

    public void CheckState(Message? msg)
    {
        if (_guideData is not { } step) return;
        if (RaidUtils.CheckInWorldRaid(Data.CurrentRaidId)) GuideLineMgr.Instance.DeleteCurGuideLine();
        else GuideLineMgr.Instance.CreateGuideLine(step.LeadingStep);
        // While a crate is open, the reward waits, since it would take up the room for what the player is taking out.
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
        // The step is cleared first, since what happens at its end could otherwise complete it again.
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
    /// Tells the player what to do with the things that a step has brought him, as soon as he can read it and do it: not during a conversation, and not while
    /// he has a window or the map open. If he has used or equipped them by then, he needs no advice.
    /// </summary>
    static IEnumerator Advise(GuideData step, string advice)
    {
        var player = Data.myId;
        while (Data.myId == player && !IsTime()) yield return null;
        if (Data.myId == player && step.HasGain) GuiUtils.ShowNews(advice, step.guideType == GoalKind.Own ? [step.owneNum, step.configNum] : []);

        // The advice also waits until the player lets go of the keys, since he may just be opening the map.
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
        // Our own server reports when the player has got his reward. Other servers only report a refusal.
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

    /// <summary>Marks the NPC that the player should talk to.</summary>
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

    /// <summary>Shows the end of completed steps as soon as the HUD is visible.</summary>
    IEnumerator CheckUI()
    {
        Transform? panel = null;
        var wasAtCrate = false;
        while (true)
        {
            yield return null;
            // Whatever the player has achieved at a crate only counts once he has closed it.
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
