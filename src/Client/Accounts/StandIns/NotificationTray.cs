using System.Text.Json;

namespace Mox.Push;

/// <param name="Due">Seconds since 1970 on this machine's clock.</param>
/// <param name="Player">The player who gets the notification; 0 in older files, where everybody gets it.</param>
public sealed record Notification(int Id, int Group, string Text, long Due, long Player = 0);

/// <summary>
/// Stands in for the notifications of a phone. They are saved in the profile. The scripts show those that are due, in the game or at its next
/// start; of each group only the newest. While the player looks at other windows, they show there too. Each player of this machine has his own.
/// </summary>
public sealed class NotificationTray : Singleton<NotificationTray>, Platform.INotifications
{
    const string Setting = "Notifications", OpenedSetting = "OpenedNotification";

    readonly List<Notification> all = Read();
    readonly long begun = Now;
    readonly HashSet<Notification> told = [];

    static long Player => Data.myId > 0 ? (long)Data.myId : Data.LoginUid;
    static long Now => Clock.Wall.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>
    /// The notifications to show now: those about an attack on the player's home come first, then the oldest. Those that are meant only to call a player
    /// back into the game are dropped if they fall due while he plays.
    /// </summary>
    public List<Notification> Due()
    {
        if (IsWatched) Remove(note => IsDue(note) && CallsBack(note) && note.Due > begun);
        List<Notification> due = [.. all.Where(note => IsOwn(note) && IsDue(note) && !IsOver(note))
            .OrderByDescending(note => note.Due).DistinctBy(note => note.Group).Reverse().OrderByDescending(IsDanger)];
        foreach (var note in due)
            if (told.Add(note) && !IsWatched) Platform.Machine.Notify(note.Text);
        return due;
    }

    /// <summary>Whether the player can see what the game shows him.</summary>
    public bool IsWatched => Window.IsInFront;

    /// <summary>The player has seen the notification, which also settles the older ones of its group.</summary>
    public void Dismiss(Notification seen) => Remove(note => note.Group == seen.Group && note.Due <= seen.Due);

    /// <summary>The player has clicked the notification. The next log-in tells the server.</summary>
    public void Open(Notification clicked)
    {
        Prefs.SetString(OpenedSetting, clicked.Id.ToString(CultureInfo.InvariantCulture));
        Dismiss(clicked);
    }

    void Platform.INotifications.Schedule(int id, int seconds, int group, string text, string sound)
    {
        all.RemoveAll(note => IsOwn(note) && note.Id == id && (!IsDue(note) || IsOver(note)));
        all.Add(new Notification(id, group, text, Now + seconds, Player));
        Keep();
    }

    // Due notifications stay: the log-in cancels and plans all of them anew, and must not take away what the player has not seen yet.
    void Platform.INotifications.Cancel(int id) => Remove(note => note.Id == id && !IsDue(note));
    void Platform.INotifications.CancelAll() => Remove(_ => true);
    string? Platform.INotifications.Opened => Prefs.GetString(OpenedSetting);

    void Platform.INotifications.ForgetOpened()
    {
        Prefs.DeleteKey(OpenedSetting);
        Keep();
    }

    static bool IsOwn(Notification note) => note.Player == 0 || note.Player == Player;
    static bool IsDue(Notification note) => note.Due <= Now;

    static bool CallsBack(Notification note) => note.Id == PushConfig.ENERGY_FULL || CallsLeft(note) != null;

    static bool IsDanger(Notification note) => note.Id >= PushConfig.ZOMBIECOMING1 && note.Id <= PushConfig.ZOMBIECOMING5;

    /// <summary>How many more notifications about the same offer follow this one; null if it is not about an offer.</summary>
    static int? CallsLeft(Notification note) => (int)PushConfig.SPECIALOFFER3 - note.Id is >= 0 and < 3 and var left ? left : null;

    /// <summary>Whether the notification's offer has ended. Its three notifications come at intervals of ten minutes before the end.</summary>
    static bool IsOver(Notification note) => CallsLeft(note) is { } left && note.Due + (left + 1) * 600 <= Now;

    void Remove(Predicate<Notification> which)
    {
        if (all.RemoveAll(note => IsOwn(note) && which(note)) > 0) Keep();
    }

    void Keep()
    {
        Prefs.SetString(Setting, JsonSerializer.Serialize(all));
        // Several changes often follow each other, and are written to the disk together.
        MainThread.Post(Prefs.Save);
    }

    static List<Notification> Read()
    {
        try { return JsonSerializer.Deserialize<List<Notification>>(Prefs.GetString(Setting, "[]"))?.FindAll(note => note?.Text != null) ?? []; }
        catch (JsonException e)
        {
            Log.Warning($"the setting '{Setting}' can't be read, so it starts afresh: {e.Message}");
            return [];
        }
    }
}
