namespace Nerrin.Server;

/// <summary>
/// Logs players in. Nothing proves who they are: any user number is accepted, except one that was typed in and belongs to nobody. 0 asks for a new one.
/// </summary>
sealed class Logins : Feature
{
    /// <summary>The status that ends a connection. After it, the client doesn't reconnect by itself.</summary>
    const short LoggedInElsewhere = 115;

    /// <summary>How many new accounts can be made at once. After that, one more can be made each minute.</summary>
    const int MostNewcomers = 50;

    /// <summary>How far back the server's clock may be set, in seconds, before stored times are moved with it.</summary>
    const int Correction = 60;

    readonly Dictionary<long, Player> players = [];
    Budget newcomers = null!;

    public IReadOnlyCollection<Player> Players => players.Values;

    public Player? Find(long uid) => players.GetValueOrDefault(uid);

    public override void Start()
    {
        newcomers = new(World.Options.Clock, MostNewcomers, 1 / 60.0);
        World.Serve<LoginReq>(ClientRequestId.CMD_LOGIN_ON, LogIn);
        // This answer tells the client that the connection still works.
        World.Serve(ClientRequestId.CMD_PONG, session => session.SendEmpty(ClientRequestId.CMD_PONG));
        // The client's reports of its connection and its frame rate need no answer.
        On(ClientRequestId.RECORD_PING_FPS, _ => { });
    }

    /// <summary>Finds or creates the account with that number, and makes sure that it has had every feature's first gifts.</summary>
    public Account Prepare(long uid)
    {
        // A player keeps his number even if the server doesn't know it. Otherwise a client could never get in again after the server has lost its file.
        var account = World.Store.Find(uid) ?? Register(uid);
        if (account.Saved<Absence>().Since - Seconds is > Correction and var ahead)
        {
            World.Log($"the clock was {ahead} s ahead when {account.Name} ({uid}) was here last");
            account = World.Store.TurnBack(account, Seconds, ahead);
        }
        World.Each(feature =>
        {
            if (account.WelcomedBy.Add(feature.GetType().Name)) feature.Welcome(account);
        });
        return account;
    }

    /// <summary>
    /// Sends the log-in reply and what follows it. The client can take it any number of times, for example after a reconnect. A scene has to follow.
    /// </summary>
    public void SendAccount(Player player)
    {
        var reply = new LoginResponse
        {
            gameUid = player.Uid,
            serverTime = Seconds,
            profile = new UserProfile { name = player.Account.Name, regTime = player.Account.RegisteredAt },
        };
        World.Each(feature => feature.FillLogin(player, reply));
        player.Send(ClientRequestId.CMD_LOGIN_ON, reply);
        World.Each(feature => feature.AfterLogin(player));
    }

    /// <summary>Logs out the player on this connection.</summary>
    public void End(Session session)
    {
        if (session.Player is not { } player || Find(player.Uid) != player) return;
        Get<Places>().Await(player);
        players.Remove(player.Uid);
        World.Each(feature => feature.LogOut(player));
    }

    void LogIn(Session session, LoginReq request)
    {
        // A client that connected twice within one frame sends both logins over the second connection.
        if (session.Player != null) return;
        var isNew = World.Store.FindCard(request.uid) == null;
        Require(request.uid is >= 0 and <= UnitIds.LastPlayer && !(isNew && request.isTyped), Mox.Constants.ServerErrorCode.NOT_FIND_PLAYER);
        if (isNew && newcomers.Take() > TimeSpan.Zero)
        {
            // No status is sent, so that the client tries again every few seconds.
            session.Close("too many new accounts are made");
            return;
        }
        if (Find(request.uid) is { } earlier)
        {
            // The status is sent under a command that the client has no handler for, since it would run a handler whatever the status is.
            earlier.Session.SendEmpty(ClientRequestId.CMD_SPR_CLIENTHEART, LoggedInElsewhere);
            earlier.Session.Close($"the account logged in from {session.Name}");
            End(earlier.Session);
        }
        if (players.Count == 0 && World.Saved<Absence>().Since - Seconds is > Correction and var ahead) World.Store.TurnBack(Seconds, ahead);
        var account = Prepare(request.uid == 0 ? World.Store.NewUid() : request.uid);
        var player = session.Player = players[account.Uid] = new Player(account, session);
        World.Log($"{player} logged in from {session.Name}");
        Announce(new LoggingIn(player, request.appVersion));
        SendAccount(player);
        // The client drops its scene at every log-in, even after a brief loss of the connection, so it always needs a new one.
        Get<Places>().Resume(player);
    }

    Account Register(long uid)
    {
        var name = Names.Given(uid);
        var account = new Account
        {
            Uid = uid,
            Name = name,
            RegisteredAt = Seconds,
            Hero = new UserHero
            {
                heroId = Rules.HeroId, userId = uid, name = name, level = 1, bornTime = Seconds,
                hp = Rules.HeroHp, hunger = Rules.HeroHunger, thirst = Rules.HeroThirst,
            },
        };
        account.PutAtEntrance(Rules.Home);
        World.Store.Add(account);
        return account;
    }
}
