namespace Nerrin.Server;

/// <summary>
/// A player who is logged in. Notes on a player last as long as his connection, so they hold only what his client has been told or is busy with.
/// Anything that he could gain or lose by logging in again, such as a cool-down, is a note on his account.
/// </summary>
sealed class Player(Account account, Session session) : Noted
{
    public Account Account => account;
    public Session Session => session;

    /// <summary>The player's number, which is also the id of his hero's unit.</summary>
    public long Uid => account.Uid;
    public UserHero Hero => account.Hero;

    /// <summary>Where the hero is on the ground: Y is the world's z.</summary>
    public Vector2 Position => new(account.X, account.Z);

    /// <summary>Where the hero is. Null only while the player is logging in or out, so it is never null in a request.</summary>
    public Place Place { get; set; } = null!;

    /// <summary>
    /// The raid that the player is in as far as his client knows. A home is a different raid for a guest than for its owner: one where the server runs the fights.
    /// </summary>
    public Raid Raid { get; set; } = null!;

    /// <summary>Whether the server plays the hero's fights. Otherwise the player's own client does, and reports them.</summary>
    public bool FightsOnServer => Raid.IsPublic;

    /// <summary>
    /// Whether everyone can see the hero in his place: from when his client first loaded it until he leaves. The player himself needn't be
    /// looking at the place all that time.
    /// </summary>
    public bool HasArrived { get; set; }

    /// <summary>Whether the client is showing the place. Only then is it told what happens there, and only then do its reports from there count.</summary>
    public bool IsReady { get; set; }

    /// <summary>Whether the player is looking at the map. His hero isn't affected: he stays in his place.</summary>
    public bool IsLooking { get; set; }

    /// <summary>Whether the place was waiting for the player when he came.</summary>
    public bool WasAwaited { get; set; }

    /// <summary>Whether the hero has come back to the place that he had set out from.</summary>
    public bool TurnsRound { get; set; }

    /// <summary>Whether the hero finds the place as he left it, so that nothing starts over: the player only looked at the map, or turned back.</summary>
    public bool HasStayed => HasArrived || TurnsRound;

    public bool IsWalking { get; set; }

    /// <summary>Sends a push, or the reply to a request under the request's own id.</summary>
    public void Send<T>(Enum command, T record) => session.Send(command, record);

    public void Send(Enum command) => session.SendEmpty(command);

    public override string ToString() => $"{account.Name} ({Uid})";
}
