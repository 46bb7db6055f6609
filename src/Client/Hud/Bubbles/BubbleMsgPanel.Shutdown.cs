using System.Globalization;
using System.Linq;
using Mox.Language;

namespace Mox.GUI.BubbleMsg;

// The server announced to go down: a question box at login, then the marquee counts down at set moments.
public partial class BubbleMsgPanel
{
    const string CountdownText = "1001042", Title = "1001043", FinalText = "1001044", Ok = "1000241", TimerName = GameDataMgr.SHUTDOWN_NOTICE_TIME_NAME;

    /// <summary>Seconds before the end at which it is announced, the earliest first, and the next one of them.</summary>
    int[] lanternDispStepTime = [];
    int currentLanternDispStep = -2;

    static Timer? ShutdownTimer => TimeManager.Instance?.SearchTimerByName(TimerName);

    void ListenForShutdown()
    {
        EventConstants.TIME_SHUTDOWN_NOTICE_PERFORMANCE.Listen(OnShutdownNoticePerformance);
        EventConstants.TIME_SHUTDOWN_NOTICE_CALLBACK.Listen(OnShutdownNoticeCallback);
    }

    void StopListeningForShutdown()
    {
        MessageManager.RemoveMessageListener(EventConstants.TIME_SHUTDOWN_NOTICE_PERFORMANCE, OnShutdownNoticePerformance);
        MessageManager.RemoveMessageListener(EventConstants.TIME_SHUTDOWN_NOTICE_CALLBACK, OnShutdownNoticeCallback);
    }

    /// <param name="targetTime">The server's second of the end; below -1 there is none.</param>
    public void RegisterShutdownNotice(int targetTime, bool isLogin)
    {
        // Kept, so that the next scene goes on counting.
        Data.targetShutdownNoticeTime = targetTime;
        var timer = ShutdownTimer;
        // An earlier announcement no longer holds.
        if (timer != null) timer.m_IsStart = false;
        if (targetTime < -1) return;
        lanternDispStepTime = [.. (GameConfig.SeverMaintennance ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries).Select(s => int.Parse(s, CultureInfo.InvariantCulture))];
        currentLanternDispStep = 0;
        var left = TimeUtils.GetLeftSeconds(targetTime);
        if (left < 1)
        {
            if (isLogin) ShowBox(FinalText, null, null);
            AddLanternBubbleMsg(LanguageString.GetLang(FinalText));
            return;
        }
        if (isLogin) ShowBox(CountdownText, $"{left / 60}", $"{left % 60:D2}");
        if (timer != null) (timer.m_StepTime, timer.m_DeltaTime, timer.m_IsStart) = (left, 0, true);
        else TimeManager.Instance?.RegisterTimer(TimerName, TimerName, left, 0, true, EventConstants.TIME_SHUTDOWN_NOTICE_CALLBACK, EventConstants.TIME_SHUTDOWN_NOTICE_PERFORMANCE);
    }

    static void ShowBox(string text, string? minutes, string? seconds)
    {
        var box = new object?[15];
        (box[1], box[2], box[3], box[6], box[7], box[8], box[9], box[11], box[12]) = (Title, true, text, false, "", "", Ok, minutes, seconds);
        PanelManager.CheckShow(PanelId.MESSAGE, box);
    }

    void OnShutdownNoticePerformance(Message message)
    {
        if (currentLanternDispStep < 0 || ShutdownTimer is not { } timer) return;
        var left = timer.m_StepTime - timer.m_DeltaTime;
        var before = currentLanternDispStep;
        while (currentLanternDispStep < lanternDispStepTime.Length && left <= lanternDispStepTime[currentLanternDispStep]) currentLanternDispStep++;
        if (currentLanternDispStep == before) return;
        var step = lanternDispStepTime[currentLanternDispStep - 1];
        // A moment that lay behind when the count began is not told.
        if (left >= step - 0.5f) AddLanternBubbleMsg(LanguageString.GetLang(CountdownText, [$"{step / 60}", $"{step % 60:D2}"]));
    }

    void OnShutdownNoticeCallback(Message message)
    {
        if (ShutdownTimer is { } timer) timer.m_IsStart = false;
        AddLanternBubbleMsg(LanguageString.GetLang(FinalText));
        Data.targetShutdownNoticeTime = -2;
    }
}
