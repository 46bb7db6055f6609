namespace JqClient.Engine;

/// <summary>
/// Calls back once after a delay. Delays run in game time, which stops during a pause, or in real time. A change of scene drops all callbacks.
/// </summary>
public sealed class TimerMgr : Component
{
    /// <summary>No frame needs this many callbacks. If there are more, callbacks are scheduling themselves again without end.</summary>
    const int MostPerPass = 10_000;

    readonly record struct DelayChunk(bool useRealTime, double expireTime, object? data, Action<object?>? callback, ulong id);

    static TimerMgr? instance;
    static TimeBehaviour timeBehaviour = null!;

    readonly List<DelayChunk> delayChunkList = [];

    /// <summary>
    /// Timers whose callback <see cref="Done"/> is currently running. If the callback calls <see cref="Done"/> for its own timer, it must not run
    /// again.
    /// </summary>
    readonly HashSet<ulong> beingDone = [];

    public static TimerMgr Instance => GetInstance();

    public static TimerMgr GetInstance()
    {
        Init();
        return instance!;
    }

    public static void Init()
    {
        if (instance.Alive()) return;
        var home = new SceneObject("TimerManager");
        instance = home.AddComponent<TimerMgr>();
        timeBehaviour = home.AddComponent<TimeBehaviour>();
    }

    public ClockTime GetNow() => timeBehaviour.now;

    /// <summary>Calls back after this many seconds of game time. The returned id can be passed to <see cref="Cancel"/> or <see cref="Done"/>.</summary>
    public ulong Delay(float delay, Action<object?>? callback, object? data = null) =>
        Schedule(realTime: false, timeBehaviour.now + delay, callback, data);

    public ulong DelayRealTime(float delay, Action<object?>? callback, object? data = null) =>
        Schedule(realTime: true, timeBehaviour.realNow + delay, callback, data);

    ulong Schedule(bool realTime, double expireTime, Action<object?>? callback, object? data)
    {
        var id = BaseUnitUtils.GetNextLongId();
        var at = delayChunkList.FindIndex(c => c.expireTime >= expireTime);
        delayChunkList.Insert(at < 0 ? delayChunkList.Count : at, new DelayChunk(realTime, expireTime, data, callback, id));
        return id;
    }

    public void Cancel(ulong id)
    {
        var at = delayChunkList.FindIndex(c => c.id == id);
        if (at >= 0) delayChunkList.RemoveAt(at);
    }

    /// <summary>Calls back now instead of later. An error reaches the caller, and the timer then stays.</summary>
    public void Done(ulong id)
    {
        var at = delayChunkList.FindIndex(c => c.id == id);
        if (at < 0 || !beingDone.Add(id)) return;
        try { delayChunkList[at].callback?.Invoke(delayChunkList[at].data); }
        finally { beingDone.Remove(id); }
        Cancel(id);
    }

    public void Clear() => delayChunkList.Clear();

    /// <summary>Runs the callbacks that are due. This is the first thing that happens in every frame.</summary>
    public void OnUpdate()
    {
        timeBehaviour.Advance();
        for (var fired = 0; delayChunkList.Count > 0; fired++)
        {
            var head = delayChunkList[0];
            if (head.expireTime > (head.useRealTime ? timeBehaviour.realNow : timeBehaviour.now)) return;
            if (fired == MostPerPass)
            {
                Log.Error($"timers: {MostPerPass} callbacks in one frame; the rest have to wait for the next");
                return;
            }
            delayChunkList.RemoveAt(0);
            try { head.callback?.Invoke(head.data); }
            catch (Exception e) { Log.Error("a timer's callback failed", e); }
        }
    }
}

/// <summary>Game time and real time as the timers see them. Both advance only when the timers are stepped, once a frame.</summary>
public sealed class TimeBehaviour : Component
{
    public ClockTime startTime, startRealtime, now, realNow;
    public int frameIndex;

    public override void Awake() => (startTime, startRealtime) = (now, realNow) = (Clock.Time, Clock.UnscaledTime);

    internal void Advance()
    {
        frameIndex++;
        (now, realNow) = (Clock.Time, Clock.UnscaledTime);
    }
}
