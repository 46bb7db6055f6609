using Mox.GUI.Dialog;

namespace Mox.GUI;

/// <summary>A conversation, one row of the table Dialog at a time. A tap completes the text, or continues; a swipe to the left goes back.</summary>
public sealed partial class DialogPanel : BasePanel
{
    const uint OpenSound = 53300095, CloseSound = 53300096, StepSound = 53300097;
    const float UsualStay = 4, ClearCover = 0.01f, SwipePixels = 60;
    const int PausingSubType = 4, PausingRule = 7001;

    public SceneObject? rootView, nextViewGo, next, leave;
    public Widget? maskSprite;
    public TweenPosition? topTweenPosition, bottomTweenPosition;
    public DialogContext contexMain = null!;
    public DialogOptionsPanel? options;

    /// <summary>For each row that has been shown, the row before it, to which a swipe goes back.</summary>
    readonly Dictionary<uint, uint> preDialogIdMap = [];
    DialogConfig? curDialogCfg;
    /// <summary>Whether the next row begins a conversation. If so, bars slide in at the top and bottom, and the text waits for them.</summary>
    bool isShowTopBottomTween = true, waitsForBars, isPlayer, isReply;
    /// <summary>Whether the next row appears by itself some time after the whole text is visible. A press prevents that.</summary>
    bool goesOn;
    ulong nextDialogTimerId;
    double startDragPosX;
    int rowsShown;

    /// <summary>The row that is showing now; 0 when there is no conversation.</summary>
    [NotData] public uint dialogID { get; private set; }

    public override void Awake()
    {
        GuiMgr.Instance.dialogPanel = this;
        EventConstants.DIALOG_HIDE.Listen(HideDialog);
        RegisterHandler(EventConstants.DIALOG_NEXT, DialogViewButtonHandle);
        bottomTweenPosition?.AddOnFinished(PlayFlyOver);
        if (leave != null) EventListener.Get(leave).onClick = _ => Leave();
        if (maskSprite == null) return;
        var cover = EventListener.Get(maskSprite.Object);
        (cover.onDragStart, cover.onDragEnd) = (DragStart, DragEnd);
    }

    public override void OnShow(PanelMessage msg)
    {
        var id = Convert.ToUInt32(msg.data, null);
        if (DialogConfig.GetConfig(id) is not { } row)
        {
            LogUtils.Error("the table Dialog has no row", id);
            PanelManager.Close(PanelId.DIALOG);
            return;
        }
        BeforeShowDialogView();
        isReply = curDialogCfg?.DialogBranchs.Contains(id) == true || isReply && curDialogCfg?.NextDialog == id;
        (dialogID, curDialogCfg, isPlayer) = (id, row, row.IsPlayer == 1);
        rowsShown++;
        nextViewGo?.SetActive(false);
        options?.Hide();
        next?.SetActive(true);
        maskSprite?.Color = maskSprite.Color.WithAlpha(row.HideCover ? ClearCover : GameConfig.DialogCoverColor);

        var text = row.JobDialog.Length > 0 ? "" : LanguageString.Say(row.Message ?? "");
        if (text != "") contexMain.SetText(text, isPlayer ? OwnName : LanguageString.Say(row.LeftName ?? ""), false, id);
        waitsForBars = isShowTopBottomTween && text != "";
        if (isShowTopBottomTween) FlyIn();
        else contexMain.BegainShow();
        SetHeadContent(row.LeftHeadImageID);

        if (text == "") ShowNextDialog(null);
        else goesOn = Data.gameProfile.isAutoPlayDialog && !DialogOptionsPanel.HasOffer(id) && !WouldAgree;
    }

    static string OwnName => Data.myPlayerInfo.InfoLogin.Name is { Length: > 0 } name ? name : Data.myProfile?.name ?? "";

    public void BeforeShowDialogView()
    {
        CancelAutoPlay();
        rootView?.SetActive(true);
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT, UIVisibleModeState.ScreenPanelDisplay);
        if (RaidConfig.GetConfig(Data.CurrentRaidId) is { SubType: PausingSubType, Rule: PausingRule }) Data.PauseGame(true);
    }

    void FlyIn()
    {
        foreach (var bar in (TweenPosition?[])[topTweenPosition, bottomTweenPosition])
        {
            bar?.PlayForward();
            bar?.ResetToBeginning();
        }
        GuiUtils.PlaySoundNoOnUnit(OpenSound);
        if (bottomTweenPosition == null) PlayFlyOver();
    }

    /// <summary>Called when the bars are in place: starts typing the text.</summary>
    public void PlayFlyOver()
    {
        if (!waitsForBars) return;
        waitsForBars = false;
        contexMain.BegainShow();
    }

    /// <summary>Called when the whole text is visible: now the player can continue, or choose an answer.</summary>
    public void ShowTextEnd()
    {
        if (curDialogCfg != null) options?.ShowAnswersTo(curDialogCfg);
        nextViewGo?.SetActive(!Asks);
        next?.SetActive(!Asks);
        // Whatever row the player chooses belongs to the same conversation, so the bars stay.
        isShowTopBottomTween = false;
        if (goesOn && curDialogCfg is { DialogStayTime: var stay }) nextDialogTimerId = TimerMgr.Instance.Delay(stay > 0 ? stay : UsualStay, _ => ShowNextDialog(null));
    }

    /// <summary>
    /// Whether the player has to choose an answer. A tap beside the answers then does nothing but light them up, since he may simply have tapped once too
    /// often.
    /// </summary>
    bool Asks => options is { Shows: true };

    public void DialogViewButtonHandle(ButtonMessage msg)
    {
        if (msg.eventId != EventConstants.DIALOG_NEXT) return;
        CancelAutoPlay();
        if (Asks) Beckons.PlayAll();
        else ShowNextDialog(null);
    }

    public void ShowNextDialog(object? data)
    {
        if (curDialogCfg is not { } row || CutTypingShort() || row.DialogBranchs.Length > 0) return;
        if (row.ClosesDialog) EventConstants.DIALOG_HIDE.Send(row.Id);
        GuiUtils.PlaySoundNoOnUnit(row.ClosesDialog ? CloseSound : StepSound);
        var shown = rowsShown;
        DialogScript.ExecuteRow(row.NextAction, row.Id);
        if (row.NextDialog != 0)
        {
            preDialogIdMap.TryAdd(row.NextDialog, row.Id);
            isShowTopBottomTween = dialogID == 0;
            GuiUtils.ShowDialog(row.NextDialog);
        }
        // This row leads to no other one. Without this event, the conversation wouldn't end, and the player could never leave it.
        if (dialogID != 0 && rowsShown == shown) EventConstants.DIALOG_HIDE.Send(row.Id);
    }

    /// <summary>
    /// Whether the player would accept a quest by continuing, without having been asked. If so, this line waits for him instead of continuing by itself.
    /// </summary>
    bool WouldAgree => !isReply && QuestJournal.TakesOn(dialogID);

    /// <summary>Whether the last line has been typed to its end, so that there is nothing left for the player to decline.</summary>
    bool IsHeardOut => !contexMain.isShowAni && !waitsForBars && curDialogCfg is { ClosesDialog: true } or { NextDialog: 0 } && !WouldAgree;

    /// <summary>
    /// Leaves the conversation without accepting anything. If the player has already answered, or has heard everything, it ends as if he had read on.
    /// </summary>
    void Leave()
    {
        CancelAutoPlay();
        if (curDialogCfg is { DialogBranchs.Length: 0 } && !Asks && (isReply || IsHeardOut))
        {
            CutTypingShort();
            ShowNextDialog(null);
            return;
        }
        GuiUtils.PlaySoundNoOnUnit(CloseSound);
        EventConstants.DIALOG_HIDE.Send();
    }

    public void ShowPreDialog()
    {
        if (curDialogCfg is not { } row || !preDialogIdMap.TryGetValue(row.Id, out var before) || CutTypingShort()) return;
        GuiUtils.PlaySoundNoOnUnit(StepSound);
        DialogScript.ExecuteRow(row.NextAction, row.Id);
        GuiUtils.ShowDialog(before);
    }

    /// <summary>Shows the whole text immediately. False if it was already visible.</summary>
    bool CutTypingShort()
    {
        if (!contexMain.isShowAni && !waitsForBars) return false;
        waitsForBars = false;
        contexMain.ShowTextImmediately();
        GuiUtils.PlaySoundNoOnUnit(StepSound);
        return true;
    }

    public void DragStart(SceneObject go) => startDragPosX = Touches.Current?.Start.X ?? 0;

    public void DragEnd(SceneObject go)
    {
        if (Touches.Current is not { } touch || touch.Position.X >= startDragPosX - SwipePixels) return;
        // The swipe ends on the panel's cover, where it would also count as a tap and show the next row.
        touch.NoClick = true;
        if (!preDialogIdMap.ContainsKey(dialogID)) return;
        CancelAutoPlay();
        ShowPreDialog();
    }

    internal void CancelAutoPlay()
    {
        if (nextDialogTimerId != 0) TimerMgr.Instance.Cancel(nextDialogTimerId);
        (nextDialogTimerId, goesOn) = (0, false);
    }

    /// <summary>
    /// Ends the conversation properly even if something else closes the panel, such as an enemy's hit. An answer that the player has already given counts.
    /// </summary>
    public override void OnClose(PanelMessage msg)
    {
        if (dialogID == 0) return;
        uint? agreed = isReply && !Asks ? QuestJournal.EndOf(dialogID) : null;
        EndConversation();
        EventConstants.DIALOG_HIDE.Send(agreed);
    }

    public void HideDialog(Message? msg)
    {
        if (dialogID == 0) return;
        EndConversation();
        PanelManager.Close(PanelId.DIALOG);
    }

    void EndConversation()
    {
        // The player can't know which line is the last, so a press that was meant for the next line must not use something in the world.
        Sight.NoteGone(Object);
        var keepsHudHidden = curDialogCfg is { IsHideUIWhenClose: true };
        (dialogID, curDialogCfg, isShowTopBottomTween, waitsForBars) = (0, null, true, false);
        contexMain.isShowAni = false;
        CancelAutoPlay();
        preDialogIdMap.Clear();
        ClearHead();
        rootView?.SetActive(false);
        if (!keepsHudHidden) GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL, UIVisibleModeState.ScreenPanelDisplay);
        if (PanelManager.IsPanelOpened(PanelId.HUD)) GuiMgr.Instance.screenJoystick?.Object.SetActive(true);
        Data.PauseGame(false);
    }
}
