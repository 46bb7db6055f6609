namespace Mox.Manager;

/// <summary>
/// Calls a manager at regular intervals, for example for a countdown. It combines a timer of <see cref="TimeManager"/> with a listener for the
/// timer's event. It may be started and stopped at any time, even within one frame.
/// </summary>
public sealed class Ticker(string name, EventConstants tick, Action<Message> onTick, float stepTime = 1)
{
    public bool IsRunning => TimeManager.Instance?.IsRunning(name) == true;

    /// <summary>Starts the ticker. Does nothing if it is already running.</summary>
    public void Start()
    {
        if (TimeManager.Instance is not { } timers || IsRunning) return;
        if (!timers.Revive(name)) timers.RegisterTimer(name, name, stepTime, 0, true, tick, EventConstants.BC_NONE);
        MessageManager.AddMessageListener(tick, onTick);
    }

    public void Stop()
    {
        if (!IsRunning) return;
        TimeManager.Instance!.UnregisterTimer(name);
        MessageManager.RemoveMessageListener(tick, onTick);
    }
}
