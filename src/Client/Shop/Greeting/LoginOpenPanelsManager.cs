using Mox.GUI;
using Mox.Network;
using request;

namespace Mox.Manager;

/// <summary>
/// The panels that greet the player, one after the other, once in a run. Each step opens its panel, whose script raises
/// MESSAGE_LOGIN_END_OPEN_NEXT_PANEL when it is done, or raises that event itself.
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

    /// <summary>Seconds for which nobody harms who has just logged in: he looks around, or is greeted. The server counts them as well.</summary>
    const float Look = 4, Longest = 30;

    int currentPanelId = -1;
    double shelteredUntil;

    internal static bool IsSheltered => Clock.RealNow < Instance.shelteredUntil;

    /// <summary>True from the first step on.</summary>
    public static bool HaveCheckLoginOpenPanels => Instance.currentPanelId >= 0;

    /// <summary>The panel that the chain waits for.</summary>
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

    /// <summary>The scripts count how often it has shown.</summary>
    static void OpenNoviceOperation(PanelId panel)
    {
        if (Prefs.GetInt($"NewerGuideOperationPanelTip_{GameDataMgr.Instance.myId}") <= 1) PanelManager.ShowWhenCalm(panel);
        else Next.Send();
    }

    static void OpenSevenDays(PanelId panel)
    {
        var hasRunBefore = Prefs.GetInt(HasRunBeforeKey) == 1;
        Prefs.SetInt(HasRunBeforeKey, 1);
        if (hasRunBefore && LoginActMgr.Instance.CheckCanOpenPanel()) PanelManager.ShowWhenCalm(panel);
        else Next.Send();
    }

    void End()
    {
        MessageManager.RemoveMessageListener(Next, DoNext);
        EndShelter();
    }

    /// <summary>He stands in the first place after a log-in. Without greetings the server can't know that he has nothing more to wait for.</summary>
    internal void Shelter(bool isAtHome)
    {
        var isGreeted = isAtHome && currentPanelId < Steps.Length;
        shelteredUntil = Clock.RealNow + (isGreeted ? Longest : Look);
        if (isAtHome && !isGreeted) TimerMgr.Instance.Delay(Look, _ => EndShelter());
    }

    void EndShelter()
    {
        shelteredUntil = 0;
        GameDataMgr.Instance.SendData(new LongIdReq { id = (long)GameDataMgr.Instance.myId }, ClientRequestId.SCENE_INVINCIBLE_END);
    }
}
