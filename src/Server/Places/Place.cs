namespace Nerrin.Server;

/// <summary>One copy of a raid with those who are in it. Notes on it last until the last one has left, and nobody's line is to bring him back.</summary>
/// <param name="owner">Whose home or private copy it is; 0 for a place of everybody, and for a clan's the negative of its id.</param>
sealed class Place(Raid raid, long owner) : Noted
{
    public Raid Raid => raid;
    public long Owner => owner;
    public List<Player> Players { get; } = [];

    /// <summary>Whose line has gone, by number, and until when the place waits for him; for a clan, its own negative one.</summary>
    public Dictionary<long, DateTimeOffset> Awaited { get; } = [];

    /// <summary>Those whose client has loaded the place.</summary>
    public IEnumerable<Player> Witnesses => Players.Where(player => player.IsReady);

    public void Tell<T>(ServerPushId command, T record, Player? except = null)
    {
        foreach (var witness in Witnesses)
            if (witness != except) witness.Send(command, record);
    }
}
