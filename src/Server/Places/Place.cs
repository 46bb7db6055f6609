namespace Nerrin.Server;

/// <summary>
/// One copy of a raid, with the players in it. The copy and the notes on it last until the last player has left, and the wait for those who lost
/// their connection is over.
/// </summary>
/// <param name="owner">The player whose home or private copy this is; 0 for a place where everybody meets, and a clan's negative id for its own
/// place.</param>
sealed class Place(Raid raid, long owner) : Noted
{
    public Raid Raid => raid;
    public long Owner => owner;
    public List<Player> Players { get; } = [];

    /// <summary>
    /// The players who lost their connection here, by number, with the time until which the place waits for them. Instead of a player, it may be
    /// a clan's negative id.
    /// </summary>
    public Dictionary<long, DateTimeOffset> Awaited { get; } = [];

    /// <summary>The players whose clients have loaded the place.</summary>
    public IEnumerable<Player> Witnesses => Players.Where(player => player.IsReady);

    public void Tell<T>(ServerPushId command, T record, Player? except = null)
    {
        foreach (var witness in Witnesses)
            if (witness != except) witness.Send(command, record);
    }
}
