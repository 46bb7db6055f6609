using Mox.Network;
using Mox.Language;

namespace Mox.Push;

/// <summary>
/// Notifications for a player who isn't playing. Features say when one is due; running a check again replaces what it planned before.
/// Times are seconds since 1970 on the server's clock.
/// </summary>
public sealed class PushMgr : Singleton<PushMgr>
{
    /// <summary>What is due sooner isn't worth a notification.</summary>
    const int Soonest = 61;
    const int Day = 86400;
    /// <summary>Energy that never sank below this part of the whole is no news when it is full.</summary>
    const float Low = 0.5f;

    static GameDataMgr Data => GameDataMgr.Instance;

    /// <summary>Since it was full. A restart does not forget it, nor another player in between.</summary>
    static bool HasBeenLow
    {
        get => Prefs.HasKey(LowKey);
        set
        {
            if (value) Prefs.SetInt(LowKey, 1);
            else Prefs.DeleteKey(LowKey);
        }
    }

    static string LowKey => $"EnergyWasLow_{Data.myId}";

    public void PushNotification(int pushId, int time, int pushGroup, string? body, string soundKey)
    {
        if (string.IsNullOrEmpty(body)) LogUtils.Error("nerrin2 PushNotification body is null, pushId is " + pushId);
        else Platform.Notifications.Schedule(pushId, time, pushGroup, body, soundKey);
    }

    public void CancelNotification(int pushId) => Platform.Notifications.Cancel(pushId);
    public void CancelAllNotification() => Platform.Notifications.CancelAll();
    public string? GetPushClickData() => Platform.Notifications.Opened;
    public void ClearPushCache() => Platform.Notifications.ForgetOpened();

    /// <summary>After every login: come back tomorrow, your energy is full again; and what brought the player here.</summary>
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
        if (Data.energyInfo is not { energyRestorePoint: > 0 } energy) return;
        HasBeenLow = energy.actionEnergy < energy.energyMax && (HasBeenLow || energy.actionEnergy < energy.energyMax * Low);
        if (!HasBeenLow) return;
        var steps = (int)MathF.Ceiling((energy.energyMax - energy.actionEnergy) / (float)energy.energyRestorePoint);
        Plan(PushConfig.ENERGY_FULL, steps * energy.energyRestore - energy.GetDeltaTime());
    }

    /// <summary>One for each of the activity's days, the last when it ends.</summary>
    public void Check7DaysPush(double seventhDay) => Countdown(seventhDay, Day, 0,
        PushConfig.SEVENDAY1, PushConfig.SEVENDAY2, PushConfig.SEVENDAY3, PushConfig.SEVENDAY4, PushConfig.SEVENDAY5, PushConfig.SEVENDAY6);

    /// <summary>30, 20 and 10 minutes before the offer ends.</summary>
    public void CheckNewGiftPush(double end) => Countdown(end, 600, 600, PushConfig.SPECIALOFFER1, PushConfig.SPECIALOFFER2, PushConfig.SPECIALOFFER3);

    public void RemoveNewGiftPush()
    {
        foreach (var id in (ReadOnlySpan<uint>)[PushConfig.SPECIALOFFER1, PushConfig.SPECIALOFFER2, PushConfig.SPECIALOFFER3]) Cancel(id);
    }

    /// <summary>Cancels a row's notification and plans it for a time, unless that is too near or past.</summary>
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

    // Subtracted before it is narrowed: a float of seconds since 1970 is a minute off.
    static int SecondsTo(double time) => (int)MathF.Ceiling((float)(time - Data.GetClientSeconds()));

    void Cancel(uint id) => CancelNotification((int)id);

    void Plan(uint id, int seconds)
    {
        if (seconds >= Soonest && PushConfig.GetConfig(id) is { } row)
            PushNotification((int)row.Id, seconds, row.Group, LanguageString.GetLang(row.Desc), "");
    }
}
