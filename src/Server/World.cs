using System;
using System.Collections.Generic;
using System.Threading;
using Mox.Network;

namespace Nerrin.Server;

/// <summary>Everything that happens in the game happens here, one thing at a time: a message, a tick, a question from outside.</summary>
sealed partial class World
{
    readonly Lock turn = new(), saving = new();
    readonly ServerOptions options;
    readonly GameRules rules;
    readonly Store store;
    readonly List<Session> sessions = [];
    readonly Dictionary<long, Player> players = [];
    readonly Dictionary<ClientRequestId, Action<Session, byte[]>> commands = [];
    readonly HashSet<ClientRequestId> unplayed = [];
    readonly Random random = new();

    public World(ServerOptions options, Action<string> log)
    {
        this.options = options;
        rules = options.Rules;
        Log = log;
        store = new Store(options.StateFile, log);
        AddLoginCommands();
        AddSceneCommands();
        AddTravelCommands();
        AddMoveCommands();
        AddPetCommands();
        AddBuildingCommands();
    }

    public Action<string> Log { get; }

    DateTimeOffset Now => options.Clock.GetUtcNow();

    /// <summary>The time as messages carry it: since 1970.</summary>
    int Seconds => (int)Now.ToUnixTimeSeconds();

    public T Ask<T>(Func<T> question)
    {
        lock (turn) return question();
    }

    public Player? Find(long uid) => players.GetValueOrDefault(uid);
    public Account? FindAccount(long uid) => store.Find(uid);

    public void Join(Session session)
    {
        lock (turn)
        {
            sessions.Add(session);
            session.LastHeard = Now;
            // The client gives up when it has not heard anything ten seconds after it began to connect.
            session.SendEmpty(ClientRequestId.CMD_PONG);
            Log($"{session.Name} connected");
        }
    }

    public void Leave(Session session, string reason)
    {
        lock (turn)
        {
            if (!sessions.Remove(session)) return;
            Log($"{Who(session)} is gone: {reason}");
            LogOut(session);
        }
    }

    /// <summary>A message that could not have come from a sound client throws; a fault of our own costs only that message.</summary>
    public void Receive(Session session, ClientRequestId command, byte[] body)
    {
        lock (turn)
        {
            if (session.IsClosing) return;
            session.LastHeard = Now;
            if (session.Player == null && command is not (ClientRequestId.CMD_LOGIN_ON or ClientRequestId.CMD_PONG))
                throw new BadPacketException($"it sent {command} before it logged in");
            if (!commands.TryGetValue(command, out var handle))
            {
                if (unplayed.Add(command)) Log($"{command} is not served here");
                return;
            }
            try
            {
                handle(session, body);
            }
            catch (Exception e) when (e is not BadPacketException)
            {
                Log($"{command} of {Who(session)} failed: {e}");
            }
        }
    }

    /// <summary>Once in every push interval.</summary>
    public void Tick()
    {
        lock (turn)
        {
            foreach (var session in sessions)
                if (Now - session.LastHeard > options.Silence) session.Abort("it has been silent for too long");
            foreach (var player in players.Values)
                if (player.HasMoved) TellMove(player);
            foreach (var place in places) MoveCreatures(place);
        }
    }

    /// <summary>The game goes on while the disk works.</summary>
    public void Save()
    {
        lock (saving) store.Save(Ask(store.Snapshot));
    }

    public void End()
    {
        lock (turn)
        {
            foreach (var session in sessions) session.Abort("the server stopped");
        }
        Save();
    }

    void On<T>(ClientRequestId command, Action<Player, T> handle) where T : class, new() =>
        commands[command] = (session, body) => handle(session.Player!, Read<T>(command, body));

    static T Read<T>(ClientRequestId command, byte[] body) where T : class, new()
    {
        try
        {
            return DataHelper.BytesToObject<T>(body, 0, body.Length) ?? new T();
        }
        catch (Exception e)
        {
            throw new BadPacketException($"its {command} cannot be read: {e.Message}");
        }
    }

    static string Who(Session session) =>
        session.Player is { Account: var account } ? $"{account.Name} ({account.Uid})" : session.Name;
}
