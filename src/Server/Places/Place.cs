namespace Nerrin.Server;

/// <summary>
/// One copy of a raid, with the players in it. It lasts, with everything that features have noted on it, until the last player has left and nobody is expected back.
/// </summary>
/// <param name="owner">The player whose home or private copy this is; 0 for a place that everyone shares, and a clan's negative id for the clan's own place.</param>
sealed class Place(Raid raid, long owner) : Noted
{
    public Raid Raid => raid;
    public long Owner => owner;
    public List<Player> Players { get; } = [];

    /// <summary>What the place remembers from before the server ended; null if it is new.</summary>
    public Memory? Memory { get; init; }

    /// <summary>
    /// When the place began, in milliseconds since 1970. This tells the client whether it is still the same place, or a new copy of the same raid.
    /// </summary>
    public long Since { get; init; }

    /// <summary>
    /// When the place stops waiting for each player who lost his connection here, or who set out and hasn't entered another place yet, by his number,
    /// in seconds since 1970. A clan's place also waits for those who died in it, under the clan's negative id.
    /// </summary>
    public Dictionary<long, int> Awaited { get; } = [];

    /// <summary>The players whose heroes are there.</summary>
    public IEnumerable<Player> Present => Players.Where(player => player.HasArrived);

    /// <summary>The players whose clients show the place.</summary>
    public IEnumerable<Player> Witnesses => Players.Where(player => player.IsReady);

    /// <summary>Whether players can meet there: always in many places, and at home while a guest is there.</summary>
    public bool PlayersMeet => raid.IsPublic || Players.Exists(player => player.FightsOnServer);

    /// <summary>
    /// Whether time is standing still there, because the only player in it is looking at the map. Things that he owns and that work by the clock,
    /// such as his workbenches, keep going.
    /// </summary>
    public bool StandsStill => !PlayersMeet && Players.Count > 0 && Players.TrueForAll(player => player is { HasArrived: true, IsReady: false });

    /// <summary>For how long time has stood still there.</summary>
    public TimeSpan Stood { get; set; }

    public void Tell<T>(ServerPushId command, T record, Player? except = null)
    {
        foreach (var witness in Witnesses)
            if (witness != except) witness.Send(For(witness, command), record);
    }

    /// <summary>
    /// The number under which a player's client accepts that push. A client that runs its own fights, as it does at home, refuses what
    /// others do under the usual numbers.
    /// </summary>
    public static ServerPushId For(Player player, ServerPushId command) => player.FightsOnServer ? command : command switch
    {
        ServerPushId.SCENE_MOVE => ServerPushId.GUEST_MOVE,
        ServerPushId.SYNC_USE_SKILL => ServerPushId.GUEST_USE_SKILL,
        ServerPushId.SYNC_UNIT_STATE => ServerPushId.GUEST_STATE,
        _ => command,
    };
}
