namespace Mox.Manager;

/// <summary>
/// Opens the panels that greet the player, one after the other, once per run of the program. Each step opens a panel, whose script raises
/// MESSAGE_LOGIN_END_OPEN_NEXT_PANEL when it is done. If a step has nothing to show, it raises that event itself.
/// </summary>
public sealed class LoginOpenPanelsManager : Singleton<LoginOpenPanelsManager>
{
    const EventConstants Next = EventConstants.MESSAGE_LOGIN_END_OPEN_NEXT_PANEL;
    const string HasRunBeforeKey = "sevenDaysRewardPanelSkip";

    static readonly (PanelId Panel, Action<PanelId> Open)[] Steps =
    [
        (PanelId.NOVICE_OPERATION_PANEL, OpenNoviceOperation),
        (PanelId.SEVEN_DAY_PANEL, OpenSevenDays),
    ];

    int currentPanelId = -1;
    double shelteredUntil;

    /// <summary>Whether the hero has only just arrived, so that no enemy sees him yet and nothing can hurt him.</summary>
    internal static bool IsSheltered => Clock.RealNow < Instance.shelteredUntil;

    /// <summary>
    /// Whether enemies stand still because the player hasn't read the panels that greet him. While enemies are attacking his walls, these panels wait.
    /// </summary>
    internal static bool HoldsCreatures => IsSheltered && Instance.Awaited != null;

    /// <summary>Whether it has been the turn of the first of these panels.</summary>
    public static bool HaveCheckLoginOpenPanels => Instance.currentPanelId >= 0;

    /// <summary>The panel whose turn it is.</summary>
    public PanelId? Awaited => currentPanelId >= 0 && currentPanelId < Steps.Length ? Steps[currentPanelId].Panel : null;

    public void Initialize()
    {
        Next.Listen(DoNext);
        ResetCurrentPanelId();
    }

    public void ResetCurrentPanelId() => currentPanelId = -1;

    public void DoNext(Message? message)
    {
        LogUtils.Debug("LoginOpenPanelsManager DoNext!");
        if (++currentPanelId < Steps.Length) Steps[currentPanelId].Open(Steps[currentPanelId].Panel);
        else if (currentPanelId == Steps.Length) End();
    }

    /// <summary>Shows the controls. Scripts count how often they have done so.</summary>
    static void OpenNoviceOperation(PanelId panel)
    {
        if (Prefs.GetInt($"NewerGuideOperationPanelTip_{Data.myId}") <= 1) PanelManager.ShowWhenCalm(panel);
        else Next.Send();
    }

    static void OpenSevenDays(PanelId panel)
    {
        if (!WorldMapMgr.IsFirstTime(HasRunBeforeKey) && LoginActMgr.Instance.CheckCanOpenPanel()) PanelManager.ShowWhenCalm(panel);
        else Next.Send();
    }

    /// <summary>Called at logout, which drops the panel that is still waiting. Since greetings come only once per run, there are none at the next login.</summary>
    internal void BreakOff()
    {
        if (Awaited == null) return;
        currentPanelId = Steps.Length;
        End();
    }

    void End()
    {
        MessageManager.RemoveMessageListener(Next, DoNext);
        EndShelter();
    }

    /// <summary>
    /// Protects the hero for a while in the place where he has just arrived. At home, the server protects him until the client says that this is over. If there
    /// are panels that greet the player, that's when he has closed them.
    /// </summary>
    internal void Shelter(bool isAtHome)
    {
        var isGreeted = isAtHome && currentPanelId < Steps.Length;
        var until = shelteredUntil = Clock.RealNow + (isGreeted ? FightRule.Greeting : FightRule.Look);
        if (isAtHome && !isGreeted) TimerMgr.Instance.Delay((float)FightRule.Look, _ => { if (shelteredUntil == until) EndShelter(); });
    }

    internal void EndShelter()
    {
        shelteredUntil = 0;
        Data.SendData(new LongIdReq { id = (long)Data.myId }, ClientRequestId.SCENE_INVINCIBLE_END);
    }
}
