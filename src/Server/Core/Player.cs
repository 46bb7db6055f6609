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

    /// <summary>Whether the client has loaded the place and may be told what is in it.</summary>
    public bool IsReady { get; set; }

    public bool IsWalking { get; set; }

    /// <summary>Sends a push, or the reply to a request under the request's own id.</summary>
    public void Send<T>(Enum command, T record) => session.Send(command, record);

    public void Send(Enum command) => session.SendEmpty(command);

    public override string ToString() => $"{account.Name} ({Uid})";
}
