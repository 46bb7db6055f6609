namespace Mox.Push;

/// <summary>
/// Schedules notifications for when the player isn't playing. Scheduling the same one again replaces the earlier one. Times are by the server's clock.
/// </summary>
public sealed class PushMgr : Singleton<PushMgr>
{
    /// <summary>A notification is scheduled only if it is at least this many seconds away. Any sooner, and the player might still be playing.</summary>
    const int Soonest = 61;
    const int Day = 86400;

    public void PushNotification(int pushId, int time, int pushGroup, string? body, string soundKey)
    {
        if (string.IsNullOrEmpty(body)) LogUtils.Error($"the notification {pushId} has no text");
        else Platform.Notifications.Schedule(pushId, time, pushGroup, body, soundKey);
    }

    public void CancelNotification(int pushId) => Platform.Notifications.Cancel(pushId);
    public void CancelAllNotification() => Platform.Notifications.CancelAll();
    public string? GetPushClickData() => Platform.Notifications.Opened;
    public void ClearPushCache() => Platform.Notifications.ForgetOpened();

    /// <summary>Called after every login. Schedules the reminders, and tells the server which notification has brought the player here.</summary>
    public void CheckLocalPush()
    {
        var reminders = GameConfig.Push24Hours ?? [];
        foreach (var id in reminders) Cancel(id);
        if (reminders.Length > 0) Plan(reminders[Dice.Shared.Next(reminders.Length)], Day);
        CheckEnergyPush();
        if (GetPushClickData() is not { Length: > 0 } opened) return;
        Data.SendData(new request.StringParam { param = opened }, ClientRequestId.RECORD_PUSH);
        ClearPushCache();
    }

    public void CheckEnergyPush()
    {
        Cancel(PushConfig.ENERGY_FULL);
        if (Data.energyInfo is not { energyRestorePoint: > 0 } energy || energy.actionEnergy >= energy.energyMax) return;
        var steps = (int)MathF.Ceiling((energy.energyMax - energy.actionEnergy) / (float)energy.energyRestorePoint);
        Plan(PushConfig.ENERGY_FULL, steps * energy.energyRestore - energy.GetDeltaTime());
    }

    /// <summary>Schedules a notification for each of the first seven days. The last one comes when the seventh reward unlocks.</summary>
    public void Check7DaysPush(double seventhDay) => Countdown(seventhDay, Day, 0,
        PushConfig.SEVENDAY1, PushConfig.SEVENDAY2, PushConfig.SEVENDAY3, PushConfig.SEVENDAY4, PushConfig.SEVENDAY5, PushConfig.SEVENDAY6);

    /// <summary>Schedules notifications for 30, 20 and 10 minutes before an offer ends.</summary>
    public void CheckNewGiftPush(double end) => Countdown(end, 600, 600, PushConfig.SPECIALOFFER1, PushConfig.SPECIALOFFER2, PushConfig.SPECIALOFFER3);

    public void RemoveNewGiftPush()
    {
        foreach (var id in (ReadOnlySpan<uint>)[PushConfig.SPECIALOFFER1, PushConfig.SPECIALOFFER2, PushConfig.SPECIALOFFER3]) Cancel(id);
    }

    /// <summary>Reschedules a notification. If the new time is too close or has passed, the notification is only cancelled.</summary>
    public void Replace(uint id, double time)
    {
        Cancel(id);
        Plan(id, SecondsTo(time));
    }

    void Countdown(double end, int apart, int before, params uint[] ids)
    {
        foreach (var id in ids) Cancel(id);
        var left = SecondsTo(end) - before;
        for (var i = ids.Length - 1; i >= 0; i--, left -= apart) Plan(ids[i], left);
    }

    // The times are subtracted as doubles, since floats would put seconds since 1970 off by a minute.
    static int SecondsTo(double time) => (int)MathF.Ceiling((float)(time - Data.GetClientSeconds()));

    void Cancel(uint id) => CancelNotification((int)id);

    void Plan(uint id, int seconds)
    {
        if (seconds >= Soonest && PushConfig.GetConfig(id) is { } row)
            PushNotification((int)row.Id, seconds, row.Group, LanguageString.GetLang(row.Desc), "");
    }
}
