namespace Mox.Manager;

/// <summary>
/// For what outlives a log-in but belongs to one player. The server repeats its log-in reply, and a lost line brings another:
/// neither is a change. A manager signs in from its constructor, with <c>PlayerChange.Clears(Forget)</c>.
/// </summary>
public sealed class PlayerChange : Singleton<PlayerChange>
{
    readonly List<Action> clearers = [];
    ulong last;

    /// <summary>Called when another player than the last has logged in: after <c>myId</c> is his, before anything else of his arrives.</summary>
    public static void Clears(Action forget) => Instance.clearers.Add(forget);

    public static void Note(ulong player)
    {
        var before = Instance.last;
        Instance.last = player;
        if (before == 0 || before == player) return;
        foreach (var forget in Instance.clearers.ToArray())
        {
            try { forget(); }
            catch (Exception e) { Log.Error($"{forget.Method.DeclaringType?.Name} failed to forget the last player", e); }
        }
    }
}
