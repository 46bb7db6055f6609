namespace JqClient.Engine;

/// <summary>
/// A condition that a task waits for. "a * b" waits for both conditions, "a + b" for either. The engine's own routines can wait for one as well.
/// </summary>
public abstract class IWaitable : IWait
{
    public abstract bool isDone { get; }
    bool IWait.IsDone => isDone;

    public static IWaitable operator *(IWaitable a, IWaitable b) => new WaitableAnd(a, b);
    public static IWaitable operator +(IWaitable a, IWaitable b) => new WaitableOr(a, b);
}

public sealed class WaitableAnd(IWaitable m_A, IWaitable m_B) : IWaitable
{
    public override bool isDone => m_A.isDone && m_B.isDone;
}

public sealed class WaitableOr(IWaitable m_A, IWaitable m_B) : IWaitable
{
    public override bool isDone => m_A.isDone || m_B.isDone;
}

/// <summary>Waits for a number of real seconds. Pauses and slow motion don't affect it.</summary>
public sealed class IdleForSeconds(float time) : IWaitable
{
    readonly double nextTime = Clock.UnscaledTime + time;
    public override bool isDone => Clock.UnscaledTime > nextTime;

    /// <summary>How many more seconds the task will wait; 0 if it is waiting for something else, or has ended.</summary>
    internal static float LeftOf(Coroutine? task) =>
        task is CoroutineMgr.CoroutineInternal { Ready: false, Enumerator.Current: IdleForSeconds wait } ? (float)Math.Max(0, wait.nextTime - Clock.UnscaledTime) : 0;
}

/// <summary>Waits for a number of frames.</summary>
public sealed class WaitForFrame(int frameCount) : IWaitable
{
    int left = frameCount;

    public override bool isDone
    {
        get
        {
            if (left >= 0) left--;
            return left < 0;
        }
    }
}

public sealed class WaitForNextUpdate : IWaitable
{
    bool m_Ready;

    public override bool isDone
    {
        get
        {
            var ready = m_Ready;
            m_Ready = true;
            return ready;
        }
    }
}

/// <summary>
/// Waits for an answer from the server. The code that receives the answer calls <see cref="SetResult"/>; the task then reads <see cref="result"/>.
/// </summary>
public sealed class WaitForNetworkResult : IWaitable
{
    public bool result { get; set; }
    public bool isResultSet { get; private set; }
    public override bool isDone => isResultSet;

    public void SetResult(bool result)
    {
        this.result = result;
        isResultSet = true;
    }
}
