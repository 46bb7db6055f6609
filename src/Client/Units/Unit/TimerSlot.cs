namespace JqClient.Units;

/// <summary>Holds at most one pending call: starting another cancels the first.</summary>
public sealed class TimerSlot
{
    public ulong Id { get; internal set; }
    public bool Pending => Id != 0;

    public void Start(float seconds, Action callback)
    {
        Cancel();
        Id = TimerMgr.Instance.Delay(seconds, _ =>
        {
            Id = 0;
            callback();
        });
    }

    public void Cancel()
    {
        if (Id != 0) TimerMgr.Instance.Cancel(Id);
        Id = 0;
    }
}
