namespace Mox.GUI.BubbleMsg;

// Announces that the server will shut down: in a message box at the login, and later at certain moments in the marquee.
public partial class BubbleMsgPanel
{
    const string CountdownText = "1001042", Title = "1001043", FinalText = "1001044", Ok = "1000241";
    const string TimerName = GameDataMgr.SHUTDOWN_NOTICE_TIME_NAME;
    const int NoCountdown = -2;
    /// <summary>
    /// The last announcement starts this many seconds before the shutdown, since it takes some time to run through the marquee, and the server then
    /// disconnects.
    /// </summary>
    const float LastWords = 4;

    /// <summary>How many seconds before the shutdown the marquee announces it, the earliest moment first; and which of these moments is next.</summary>
    int[] lanternDispStepTime = [];
    int currentLanternDispStep = NoCountdown;

    static Timer? ShutdownTimer => TimeManager.Instance?.SearchTimerByName(TimerName);

    /// <param name="targetTime">When the server shuts down, in seconds of its time; below -1 if it doesn't.</param>
    public void RegisterShutdownNotice(int targetTime, bool isLogin)
    {
        // The time is stored so that the countdown continues in the next scene.
        Data.targetShutdownNoticeTime = targetTime;
        // This announcement replaces an earlier one.
        ShutdownTimer?.m_IsStart = false;
        if (targetTime <= NoCountdown) return;
        var steps = (GameConfig.SeverMaintennance ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries);
        lanternDispStepTime = [.. steps.Select(step => int.Parse(step, CultureInfo.InvariantCulture))];
        currentLanternDispStep = 0;
        var left = TimeUtils.GetLeftSeconds(targetTime);
        if (left < 1)
        {
            Data.targetShutdownNoticeTime = NoCountdown;
            if (isLogin) new MessageBox(Title, FinalText) { Yes = Ok }.ShowWhenCalm();
            AddLanternBubbleMsg(LanguageString.GetLang(FinalText));
            return;
        }
        if (isLogin)
            new MessageBox(Title, CountdownText) { Yes = Ok, Values = () => MinutesAndSeconds(TimeUtils.GetLeftSeconds(targetTime)) }
                .ShowWhenCalm(() => Data.targetShutdownNoticeTime == targetTime && TimeUtils.GetLeftSeconds(targetTime) > 0);
        StartShutdownTimer(left);
    }

    static void StartShutdownTimer(int seconds)
    {
        if (ShutdownTimer is not { } timer)
        {
            TimeManager.Instance?.RegisterTimer(TimerName, TimerName, seconds, 0, true,
                EventConstants.TIME_SHUTDOWN_NOTICE_CALLBACK, EventConstants.TIME_SHUTDOWN_NOTICE_PERFORMANCE);
            return;
        }
        timer.m_StepTime = seconds;
        timer.m_DeltaTime = 0;
        timer.m_IsStart = true;
    }

    static string[] MinutesAndSeconds(int seconds) => [$"{seconds / 60}", $"{seconds % 60:D2}"];

    void OnShutdownNoticePerformance(Message message)
    {
        if (currentLanternDispStep < 0 || ShutdownTimer is not { } timer) return;
        var left = timer.m_StepTime - timer.m_DeltaTime;
        if (currentLanternDispStep == lanternDispStepTime.Length)
        {
            if (left <= LastWords) SayLastWords();
            return;
        }
        var before = currentLanternDispStep;
        while (currentLanternDispStep < lanternDispStepTime.Length && left <= lanternDispStepTime[currentLanternDispStep])
            currentLanternDispStep++;
        if (currentLanternDispStep == before) return;
        var step = lanternDispStepTime[currentLanternDispStep - 1];
        // If this moment had passed before the countdown began, the marquee skips it.
        if (left >= step - 0.5f) AddLanternBubbleMsg(LanguageString.GetLang(CountdownText, MinutesAndSeconds(step)));
    }

    void OnShutdownNoticeCallback(Message message)
    {
        ShutdownTimer?.m_IsStart = false;
        Data.targetShutdownNoticeTime = NoCountdown;
        if (currentLanternDispStep >= 0) SayLastWords();
    }

    void SayLastWords()
    {
        AddLanternBubbleMsg(LanguageString.GetLang(FinalText));
        currentLanternDispStep = NoCountdown;
    }
}
