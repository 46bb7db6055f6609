namespace Mox.Manager;

/// <summary>
/// Lets managers forget what belongs to one player when another player logs in. Nothing happens when the same player reconnects. A manager registers
/// in its constructor, with <c>PlayerChange.Clears(Forget)</c>.
/// </summary>
public sealed class PlayerChange : Singleton<PlayerChange>
{
    readonly Clearers clearers = new("player");
    ulong last;

    /// <summary>
    /// Registers an action to run when another player has logged in. By then <c>myId</c> is the new player's, but none of his data has arrived.
    /// </summary>
    public static void Clears(Action forget) => Instance.clearers.Add(forget);

    public static void Note(ulong player)
    {
        var before = Instance.last;
        Instance.last = player;
        if (before != 0 && before != player) Instance.clearers.Run();
    }
}
