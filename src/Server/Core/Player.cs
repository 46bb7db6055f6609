namespace Nerrin.Server;

/// <summary>
/// Somebody who is logged in. Notes on a player last as long as his connection, so they hold only what his client has been told or is busy with.
/// What he would gain or lose by logging in anew, such as a cool-down, is a note on his account.
/// </summary>
sealed class Player(Account account, Session session) : Noted
{
    public Account Account => account;
    public Session Session => session;

    /// <summary>The player's number, which is also the id of his hero's unit.</summary>
    public long Uid => account.Uid;
    public UserHero Hero => account.Hero;

    /// <summary>Where the hero stands on the ground: Y is the world's z.</summary>
    public Vector2 Position => new(account.X, account.Z);

    /// <summary>Where the hero is. Null only while the player logs in or out: whoever sends a request is in a place.</summary>
    public Place Place { get; set; } = null!;

    /// <summary>
    /// The raid as which the player's client knows his place. For a guest, a home is another raid than for its owner: one where the server leads the fights.
    /// </summary>
    public Raid Raid { get; set; } = null!;

    /// <summary>Whether the server plays the hero's fights. Otherwise the player's own client does, and reports them.</summary>
    public bool FightsOnServer => Raid.IsPublic;

    /// <summary>
    /// Whether the hero stands in his place, for all to see: from when his client has first loaded it until he leaves. The player needn't see the place
    /// himself all the time.
    /// </summary>
    public bool HasArrived { get; set; }

    /// <summary>Whether the client shows the place. Only then it is told what happens there, and what it reports from there counts.</summary>
    public bool IsReady { get; set; }

    /// <summary>Whether the player looks at the map. That changes nothing for his hero, who stands in his place.</summary>
    public bool IsLooking { get; set; }

    /// <summary>Whether the place has waited for the player.</summary>
    public bool WasAwaited { get; set; }

    /// <summary>Whether the hero has come back to the place from which he had set out.</summary>
    public bool TurnsRound { get; set; }

    /// <summary>Whether the hero finds the place as he left it, so that nothing begins anew: the player has only looked at the map, or turned round.</summary>
    public bool HasStayed => HasArrived || TurnsRound;

    public bool IsWalking { get; set; }

    /// <summary>Sends a push, or the reply to a request under the request's own id.</summary>
    public void Send<T>(Enum command, T record) => session.Send(command, record);

    public void Send(Enum command) => session.SendEmpty(command);

    public override string ToString() => $"{account.Name} ({Uid})";
}
