namespace JqClient.Engine;

/// <summary>
/// A condition that a task yields and waits for: a * b waits for both, a + b for either.
/// Engine routines may wait for one as well.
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

/// <summary>Waits so many real seconds: neither a pause nor slow motion makes them longer.</summary>
public sealed class IdleForSeconds(float time) : IWaitable
{
    readonly double nextTime = Clock.UnscaledTime + time;
    public override bool isDone => Clock.UnscaledTime > nextTime;
}

/// <summary>Waits until it has been asked so many times.</summary>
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

/// <summary>Whoever receives the awaited answer sets it; the task reads <see cref="result"/> after it resumes.</summary>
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
