namespace JqClient.Units;

/// <summary>At most one pending call. Starting another cancels the first; once it has run the slot is free.</summary>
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
