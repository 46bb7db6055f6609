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

    /// <summary>When the place began, in milliseconds since 1970. By this the client knows whether it is still the same place, or a new one of the same raid.</summary>
    public long Since { get; init; }

    /// <summary>
    /// Until when the place waits for each player who has lost his connection here, or set out and entered no other place yet: by his number, in seconds
    /// since 1970. A clan's place also waits for those who died in it, under the clan's negative id.
    /// </summary>
    public Dictionary<long, int> Awaited { get; } = [];

    /// <summary>The players whose heroes stand there.</summary>
    public IEnumerable<Player> Present => Players.Where(player => player.HasArrived);

    /// <summary>The players whose clients show the place.</summary>
    public IEnumerable<Player> Witnesses => Players.Where(player => player.IsReady);

    /// <summary>Whether players meet there: in many places at any time, at home while a guest is there.</summary>
    public bool PlayersMeet => raid.IsPublic || Players.Exists(player => player.FightsOnServer);

    /// <summary>
    /// Whether time stands still there: the player who is alone in it looks at the map. What he owns and works by the clock, as his workbenches do, goes on.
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
    /// Under which number a player's client takes that push. Where it plays the fights itself, as at home, it refuses what others do under the usual ones.
    /// </summary>
    public static ServerPushId For(Player player, ServerPushId command) => player.FightsOnServer ? command : command switch
    {
        ServerPushId.SCENE_MOVE => ServerPushId.GUEST_MOVE,
        ServerPushId.SYNC_USE_SKILL => ServerPushId.GUEST_USE_SKILL,
        ServerPushId.SYNC_UNIT_STATE => ServerPushId.GUEST_STATE,
        _ => command,
    };
}
