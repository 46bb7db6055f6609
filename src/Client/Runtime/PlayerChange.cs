namespace Mox.Manager;

/// <summary>
/// Empties what outlives a log-in but belongs to one player, when another player logs in. The server repeats its log-in reply, and a lost line brings another:
/// neither of these counts. A manager signs in from its constructor, with <c>PlayerChange.Clears(Forget)</c>.
/// </summary>
public sealed class PlayerChange : Singleton<PlayerChange>
{
    readonly Clearers clearers = new("player");
    ulong last;

    /// <summary>Has this called when another player than before has logged in: <c>myId</c> is the new player's then, and none of his data has arrived.</summary>
    public static void Clears(Action forget) => Instance.clearers.Add(forget);

    public static void Note(ulong player)
    {
        var before = Instance.last;
        Instance.last = player;
        if (before != 0 && before != player) Instance.clearers.Run();
    }
}
