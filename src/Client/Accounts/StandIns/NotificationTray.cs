using System.Text.Json;

namespace Mox.Push;

/// <param name="Due">When to show it, in seconds since 1970 by this machine's clock.</param>
/// <param name="Player">The player that the notification is for; 0 in older files, where it is for everybody.</param>
public sealed record Notification(int Id, int Group, string Text, long Due, long Player = 0);

/// <summary>
/// Stands in for a phone's notifications. They are saved in the profile, separately for each player. Scripts show those that are due, in the game or at its
/// next start; of each group, only the newest. If the game isn't the front window, they also appear on the desktop.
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
    /// The notifications to show now: first those about an attack on the player's home, then the others, the oldest first. Some are only meant to bring the
    /// player back to the game, and are dropped if they fall due while he is playing.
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

    /// <summary>Whether the player can see the game's window.</summary>
    public bool IsWatched => Window.IsInFront;

    /// <summary>Removes a notification that the player has seen, and all older ones of its group.</summary>
    public void Dismiss(Notification seen) => Remove(note => note.Group == seen.Group && note.Due <= seen.Due);

    /// <summary>Called when the player clicks a notification. The server is told at the next login.</summary>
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

    // Notifications that are due stay. The login cancels and reschedules all notifications, and mustn't remove any that the player hasn't seen yet.
    void Platform.INotifications.Cancel(int id) => Remove(note => note.Id == id && !IsDue(note));
    void Platform.INotifications.CancelAll() => Remove(_ => true);
    string? Platform.INotifications.Opened => Prefs.GetString(OpenedSetting);

    void Platform.INotifications.ForgetOpened() => Prefs.DeleteKey(OpenedSetting);

    static bool IsOwn(Notification note) => note.Player == 0 || note.Player == Player;
    static bool IsDue(Notification note) => note.Due <= Now;

    static bool CallsBack(Notification note) => note.Id == PushConfig.ENERGY_FULL || CallsLeft(note) != null;

    static bool IsDanger(Notification note) => note.Id >= PushConfig.ZOMBIECOMING1 && note.Id <= PushConfig.ZOMBIECOMING5;

    /// <summary>How many more notifications about the same offer follow this one; null if it isn't about an offer.</summary>
    static int? CallsLeft(Notification note) => (int)PushConfig.SPECIALOFFER3 - note.Id is >= 0 and < 3 and var left ? left : null;

    /// <summary>Whether the notification's offer has ended. The three notifications of an offer come 30, 20 and 10 minutes before its end.</summary>
    static bool IsOver(Notification note) => CallsLeft(note) is { } left && note.Due + (left + 1) * 600 <= Now;

    void Remove(Predicate<Notification> which)
    {
        if (all.RemoveAll(note => IsOwn(note) && which(note)) > 0) Keep();
    }

    void Keep() => Prefs.SetString(Setting, JsonSerializer.Serialize(all));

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
