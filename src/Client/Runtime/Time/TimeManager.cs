namespace Mox.Manager;

/// <summary>A timer that sends an event at regular intervals. Its owner may pause and change it through the fields.</summary>
public class Timer(string key, float stepTime, float deltaTime, bool start, EventConstants callback, EventConstants performance)
{
    /// <summary>The data that this timer's events carry.</summary>
    public string m_Key = key;
    public float m_StepTime = stepTime;
    /// <summary>Seconds since the last step.</summary>
    public float m_DeltaTime = deltaTime;
    public bool m_IsStart = start;
    /// <summary>The event that is sent at each step.</summary>
    public EventConstants m_Callback = callback;
    /// <summary>The event that is sent in every frame while the timer runs.</summary>
    public EventConstants m_UpdatePerformance = performance;
}

/// <summary>Keeps the repeating timers by name. Also enforces a short wait between two uses of items.</summary>
public sealed class TimeManager : Component
{
    const float ItemLockSeconds = 0.1f;

    static TimeManager? instance;

    [NotData] public Dictionary<string, Timer> m_TimerList = [];
    /// <summary>True for a moment after the player has used an item, during which he can use no other. This class sets it back to false.</summary>
    [NotData] public bool m_UseBuiltinCD;
    [NotData] public float m_UseBuiltinTime;

    readonly HashSet<string> m_WaitForRemoveTimerList = [];
    readonly List<KeyValuePair<string, Timer>> stepping = [];

    public static TimeManager? Instance => instance;

    public override void Awake()
    {
        instance = this;
        Singletons.OnReset(() => instance = null);
    }

    /// <summary>Registers a timer. Null if the name is taken, even by a timer that was removed in this frame.</summary>
    public Timer? RegisterTimer(
        string name, string key, float stepTime, float deltaTime, bool start, EventConstants callback, EventConstants performance)
    {
        var timer = new Timer(key, stepTime, deltaTime, start, callback, performance);
        if (!m_TimerList.TryAdd(name, timer))
        {
            LogUtils.Error($"[TimeManager] contains Timer name : {name}");
            return null;
        }
        LogUtils.Debug($"Register : {name}");
        return timer;
    }

    /// <summary>Removes a timer. It stops at once, but its name can be used again only after the next <see cref="FrameStep"/>.</summary>
    public bool UnregisterTimer(string name)
    {
        if (!m_TimerList.ContainsKey(name))
        {
            LogUtils.Debug($"[TimeManager] doesn't contains Timer name : {name}");
            return false;
        }
        m_WaitForRemoveTimerList.Add(name);
        return true;
    }

    public Timer? SearchTimerByName(string name) => m_TimerList.GetValueOrDefault(name);

    /// <summary>Whether a timer with this name is running. One that was removed in this frame doesn't count, although it is still in the list.</summary>
    internal bool IsRunning(string name) => m_TimerList.ContainsKey(name) && !m_WaitForRemoveTimerList.Contains(name);

    /// <summary>Restores a timer that was removed in this frame, and restarts it. False if there was none.</summary>
    internal bool Revive(string name)
    {
        if (!m_WaitForRemoveTimerList.Remove(name)) return false;
        m_TimerList[name].m_DeltaTime = 0;
        return true;
    }

    public override void FrameStep()
    {
        StepTimers();
        StepItemLock();
    }

    void StepTimers()
    {
        // The loop runs over a copy of the list, since listeners may register timers in the meantime.
        stepping.Clear();
        stepping.AddRange(m_TimerList);
        foreach (var (name, timer) in stepping)
            if (!m_WaitForRemoveTimerList.Contains(name) && timer.m_IsStart) Step(timer);
        foreach (var name in m_WaitForRemoveTimerList) m_TimerList.Remove(name);
        m_WaitForRemoveTimerList.Clear();
    }

    void StepItemLock()
    {
        if (!m_UseBuiltinCD) return;
        m_UseBuiltinTime += Clock.Delta;
        if (m_UseBuiltinTime < ItemLockSeconds) return;
        m_UseBuiltinCD = false;
        m_UseBuiltinTime = 0;
    }

    /// <summary>Lets a timer take at most one step per frame. If a long frame has delayed several steps, the rest follow in the next frames.</summary>
    static void Step(Timer timer)
    {
        timer.m_DeltaTime += Clock.Delta;
        try
        {
            Post(timer.m_UpdatePerformance);
            if (timer.m_DeltaTime < timer.m_StepTime) return;
            timer.m_DeltaTime -= timer.m_StepTime;
            Post(timer.m_Callback);
        }
        catch (Exception e) { Log.Error($"a listener of the timer '{timer.m_Key}' failed", e); }

        void Post(EventConstants id)
        {
            if (id != EventConstants.BC_NONE) id.Send(timer.m_Key);
        }
    }
}
