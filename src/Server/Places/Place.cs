namespace Nerrin.Server;

/// <summary>
/// One copy of a raid, with the players in it. It lasts, with all that features have noted on it, until the last player has left and nobody is
/// awaited any more.
/// </summary>
/// <param name="owner">The player whose home or private copy this is; 0 for a place where everybody meets, and a clan's negative id for its own
/// place.</param>
sealed class Place(Raid raid, long owner) : Noted
{
    public Raid Raid => raid;
    public long Owner => owner;
    public List<Player> Players { get; } = [];

    /// <summary>What the place remembers from before the server ended; null when it opens anew.</summary>
    public Memory? Memory { get; init; }

    /// <summary>
    /// Until when the place waits for each player who lost his connection here, by his number. For who looks at the map it waits longer. A clan's place
    /// also waits for those who died in it, under the clan's negative id.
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
