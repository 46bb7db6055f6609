namespace Mox.Manager;

/// <summary>
/// A manager's countdown: a named timer of <see cref="TimeManager"/> and the listener of its event, switched on and off together.
/// Both switches may be called at any time and in any order, also within one frame.
/// </summary>
public sealed class Ticker(string name, EventConstants tick, Action<Message> onTick, float stepTime = 1)
{
    public bool IsRunning => TimeManager.Instance?.IsRunning(name) == true;

    /// <summary>Starts the countdown. If it runs already, its next step comes no later for that.</summary>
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
