using System.Diagnostics.CodeAnalysis;
using Mox.Constants;

namespace Nerrin.Server;

/// <summary>Ends the handling of a request; the client is answered with the code, and shows the player its text.</summary>
sealed class Refusal(ServerErrorCode code) : Exception(code.ToString())
{
    public ServerErrorCode Code => code;
}

/// <summary>One thing that the server can do. All members are called in the world's turn, so nothing needs a lock.</summary>
abstract class Feature
{
    public World World { get; set; } = null!;

    protected GameRules Rules => World.Rules;
    protected DateTimeOffset Now => World.Now;

    /// <summary>The time as messages carry it: since 1970.</summary>
    protected int Seconds => (int)Now.ToUnixTimeSeconds();

    /// <summary>Names its commands and what it listens to. All features exist by now.</summary>
    public virtual void Start() { }

    /// <summary>Once for each account, before the first log-in at which this feature exists: the place for first gifts.</summary>
    public virtual void Welcome(Account account) { }

    /// <summary>What others may want to know of an account that is not in memory.</summary>
    public virtual void FillCard(Account account, Card card) { }

    /// <summary>Its share of the log-in reply, which a player may be sent several times in one visit.</summary>
    public virtual void FillLogin(Player player, LoginResponse reply) { }

    /// <summary>After each log-in reply, before the scene.</summary>
    public virtual void AfterLogin(Player player) { }

    /// <summary>The first player is about to enter a place; it is forgotten when the last one has left.</summary>
    public virtual void Open(Place place) { }

    /// <summary>Before the client is sent to the player's place.</summary>
    public virtual void BeforeScene(Player player, S2C_sceneInfo scene) { }

    /// <summary>The client has been sent there, and is loading.</summary>
    public virtual void AfterScene(Player player) { }

    /// <summary>The client is ready: its share of what is in the place.</summary>
    public virtual void FillScene(Player player, SceneContents contents) { }

    /// <summary>Who comes and goes with a player, as everybody sees them. The first is his hero.</summary>
    public virtual void FillParty(Player player, List<ProtoSceneUnit> party) { }

    /// <summary>The client has been told what is in the place, and hears all that happens there from now on.</summary>
    public virtual void AfterReady(Player player) { }

    /// <summary>He leaves his place, for another or for good, ready or not. It is still his.</summary>
    public virtual void Leave(Player player) { }

    public virtual void LogOut(Player player) { }

    /// <summary>Once in every <see cref="GameRules.PushInterval"/>. What takes time compares with <see cref="Now"/>.</summary>
    public virtual void Tick() { }

    protected T Get<T>() where T : Feature => World.Get<T>();

    protected void On<T>(ClientRequestId command, Action<Player, T> handle) where T : class, new() =>
        World.Serve<T>(command, (session, request) => handle(session.Player!, request));

    /// <summary>For a command whose body says nothing.</summary>
    protected void On(ClientRequestId command, Action<Player> handle) => World.Serve(command, session => handle(session.Player!));

    /// <summary>Tells whoever listens for news of this type, at once. To be called after the change.</summary>
    protected void Announce<T>(T news) where T : notnull => World.Announce(news);

    protected void Listen<T>(Action<T> hear) => World.Listen(hear);

    /// <summary>Refuses the request unless it is so. To be called before anything is changed.</summary>
    protected static void Require([DoesNotReturnIf(false)] bool condition, ServerErrorCode otherwise)
    {
        if (!condition) throw new Refusal(otherwise);
    }
}
