using System.Text.Json.Nodes;
using System.Threading;

namespace Nerrin.Server;

/// <summary>Runs the game, one thing at a time: a client's message, a tick, or a question from outside. Each of these has its turn.</summary>
sealed class World
{
    /// <summary>The most connections at the same time. The operating system would allow a few hundred more.</summary>
    const int MostSessions = 200;

    readonly Lock turn = new();
    readonly ServerOptions options;
    readonly Feature[] features = [];
    readonly Dictionary<Type, Feature> featuresByType;
    readonly List<Session> sessions = [];
    readonly Dictionary<Type, List<Delegate>> listeners = [];
    readonly HashSet<ClientRequestId> unplayed = [];

    /// <param name="Record">The request's record; null when it has no body.</param>
    /// <param name="Read">Reads the request's body, and returns what to do with it.</param>
    sealed record Command(Type? Record, Func<byte[], Action<Session>> Read);

    /// <summary>The requests that features handle. They don't change once the features have started.</summary>
    readonly Dictionary<ClientRequestId, Command> commands = [];

    public World(ServerOptions options, Action<string> log)
    {
        this.options = options;
        Log = log;
        Random = options.Seed is { } seed ? new(seed) : new();
        Store = new Store(options.StateFile, Describe, log);
        features = [.. Features.For(Rules)];
        featuresByType = features.ToDictionary(feature => feature.GetType());
        foreach (var feature in features) feature.World = this;
        foreach (var feature in features) feature.Start();
    }

    /// <summary>The order in which the clients' requests are handled.</summary>
    public Turns Turns { get; } = new();

    public Action<string> Log { get; }
    public Store Store { get; }
    public ServerOptions Options => options;
    public GameRules Rules => options.Rules;
    public bool GuidesNewcomers => options.GuidesNewcomers;
    public DateTimeOffset Now => options.Clock.GetUtcNow();
    public Random Random { get; }

    public IReadOnlyCollection<Player> Players => Get<Logins>().Players;

    /// <summary>The places that have players in them, or are waiting for some.</summary>
    public IReadOnlyList<Place> Places => Get<Places>().Opened;

    /// <summary>Whether the server keeps to the protocol as any other would, without our additions. Applies to new connections only.</summary>
    public bool IsPlain { get; set; }

    public double MarchPace { get => Get<Marches>().Pace; set => Get<Marches>().Pace = value; }

    public T Get<T>() where T : Feature => (T)featuresByType[typeof(T)];

    public Player? Find(long uid) => Get<Logins>().Find(uid);
    public Account? FindAccount(long uid) => Store.Find(uid);

    /// <summary>The state of that class that is saved for the whole world.</summary>
    public T Saved<T>() where T : class, new() => Store.World.Get<T>();

    /// <summary>All that is saved of an account, for tests and scripted play.</summary>
    public JsonObject? ReadAccount(long uid) => Store.Find(uid) is { } account ? Store.ToJson(account) : null;

    /// <summary>Changes an account that isn't logged in. If it is new, it first gets what every new player is given.</summary>
    public Account PatchAccount(long uid, JsonObject patch) => Find(uid) == null
        ? Store.Patch(Get<Logins>().Prepare(uid), patch)
        : throw new InvalidOperationException($"account {uid} is logged in");

    public T Ask<T>(Func<T> question)
    {
        lock (turn) return question();
    }

    public void Join(Session session)
    {
        lock (turn)
        {
            sessions.Add(session);
            if (sessions.Count > MostSessions) MakeRoom();
            session.Hear(Now);
            // The client gives up if it hears nothing within ten seconds of starting to connect.
            session.SendEmpty(ServerPushId.KNOWS_ADDITIONS);
            Log($"{session.Name} connected");
        }
    }

    /// <summary>
    /// When the server is full, ends the connection that has waited longest without logging in. Players who are logged in never have to make room.
    /// </summary>
    void MakeRoom()
    {
        foreach (var session in sessions) session.EndIfCut();
        var open = sessions.FindAll(session => !session.IsClosing);
        if (open.Count > MostSessions) open.First(session => session.Player == null).Abort("too many are connected");
    }

    public void Leave(Session session, string reason)
    {
        lock (turn)
        {
            if (!sessions.Remove(session)) return;
            Log($"{Who(session)} is gone: {reason}");
            Get<Logins>().End(session);
        }
    }

    /// <summary>
    /// Handles a client's message. Throws when only a faulty client could have sent it. If the server itself fails, only that message is lost.
    /// </summary>
    public void Receive(Session session, ClientRequestId command, byte[] body)
    {
        // Logging in a client that has already gone would only hold up the others.
        if (session.Player == null) session.EndIfCut();
        if (session.IsClosing) return;
        // A client whose hero is walking may report a step as soon as it has connected again, before it logs in.
        if (session.Player == null && command is not (ClientRequestId.CMD_LOGIN_ON or ClientRequestId.CMD_PONG)) return;
        // The body is read before the world's turn begins, so that no tick has to wait for a long message.
        var handle = commands.GetValueOrDefault(command)?.Read(body);
        lock (turn)
        {
            if (session.IsClosing) return;
            session.Hear(Now);
            if (session.IsPlain && AdditionAttribute.IsKnownToUsAlone(command)) return;
            try
            {
                if (handle != null) handle(session);
                else if (unplayed.Add(command)) Log($"{command} has no handler here; is its feature in Features.cs?");
            }
            catch (Refusal refusal)
            {
                session.SendEmpty(command, (short)refusal.Code);
            }
            catch (Exception e) when (e is not BadPacketException)
            {
                Log($"{command} of {Who(session)} failed: {e}");
            }
        }
    }

    /// <summary>Called once in every push interval.</summary>
    public void Tick()
    {
        lock (turn)
        {
            foreach (var session in sessions)
            {
                session.EndIfCut();
                if (Now - session.LastHeard > options.Silence) session.Abort("it has been silent for too long");
                else if (session.Player == null && Now - session.Began > options.Silence / 6) session.Abort("it does not log in");
            }
            Each(feature => feature.Tick());
        }
    }

    /// <summary>Why the last save has failed.</summary>
    public SaveFault SaveFault { get; private set; }

    /// <summary>Whether the last save worked. If it didn't, for example because the disk is full, players get no rewards, since those could be lost.</summary>
    public bool IsKept => SaveFault == SaveFault.None;

    /// <summary>
    /// Saves all changes. False when the disk has failed. The game goes on during the save, unless a feature calls this in the middle of the world's
    /// turn.
    /// </summary>
    public bool Save() => Save(turn.IsHeldByCurrentThread ? Moment.MidTurn : Moment.BetweenTurns);

    bool Save(Moment moment)
    {
        lock (turn)
        {
            Guard(Get<Places>(), places => places.Remember());
            Store.Collect(uid => Find(uid) != null, moment);
        }
        var fault = Store.Save(moment);
        lock (turn)
        {
            if (fault != SaveFault)
            {
                SaveFault = fault;
                Announce(new SavingChanged());
            }
        }
        return fault == SaveFault.None;
    }

    public void End()
    {
        lock (turn)
        {
            foreach (var session in sessions)
            {
                session.Abort("the server stopped");
                // The player is logged out before the server saves, since logging him out may still change something.
                Get<Logins>().End(session);
            }
        }
        SafeCopy.WhileUnreadable(() =>
        {
            Save(Moment.End);
            return SaveFault;
        });
        Store.KeepCopy();
        lock (turn) Store.Close();
    }

    public bool Serves(ClientRequestId command) => commands.ContainsKey(command);

    /// <summary>All requests that clients may send, each with the type of its record.</summary>
    public IEnumerable<(ClientRequestId Id, Type? Record)> Requests => commands.Select(command => (command.Key, command.Value.Record));

    public void Serve(ClientRequestId command, Action<Session> handle) => commands.Add(command, new(null, _ => handle));

    public void Serve<T>(ClientRequestId command, Action<Session, T> handle) where T : class, new()
    {
        var bounds = new Bounds(typeof(T));
        commands.Add(command, new(typeof(T), body =>
        {
            var request = Read<T>(command, body, bounds);
            return session =>
            {
                if (request == null) throw new Refusal(Refusals.TooLong);
                if (session.IsPlain) AdditionAttribute.TakeOutOf(request);
                handle(session, request);
            };
        }));
    }

    /// <summary>Calls all features in order. If one fails, the others are still called.</summary>
    public void Each(Action<Feature> ask)
    {
        foreach (var feature in features) Guard(feature, ask);
    }

    public void Listen<T>(Action<T> hear)
    {
        if (!listeners.TryGetValue(typeof(T), out var list)) listeners[typeof(T)] = list = [];
        list.Add(hear);
    }

    public void Announce<T>(T news) where T : notnull
    {
        foreach (var hear in listeners.GetValueOrDefault(typeof(T)) ?? []) Guard(news, (Action<T>)hear);
    }

    void Guard<T>(T subject, Action<T> work) where T : notnull
    {
        try
        {
            work(subject);
        }
        catch (Exception e)
        {
            Log($"{subject.GetType().Name} failed: {e}");
        }
    }

    /// <summary>The request; null if it, or part of it, is too long.</summary>
    static T? Read<T>(ClientRequestId command, byte[] body, Bounds bounds) where T : class, new()
    {
        try
        {
            var record = DataHelper.BytesToObject<T>(body, 0, body.Length, bounds.LongestBody) ?? new T();
            return bounds.Hold(record) ? record : null;
        }
        catch (TooLongException) { return null; }
        catch (Exception e)
        {
            throw new BadPacketException($"its {command} cannot be read: {e.Message}");
        }
    }

    Card Describe(Account account)
    {
        var card = new Card
        {
            Uid = account.Uid, Name = account.Name, RegisteredAt = account.RegisteredAt, Level = account.Hero.level, Exp = account.Hero.heroExp,
        };
        foreach (var feature in features) feature.FillCard(account, card);
        return card;
    }

    static string Who(Session session) => session.Player?.ToString() ?? session.Name;
}
