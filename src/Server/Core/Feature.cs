using System.Diagnostics.CodeAnalysis;
using Mox.Constants;

namespace Nerrin.Server;

/// <summary>Refuses a request. Nothing more is done for it, and the client is sent the code, whose text it shows to the player.</summary>
sealed class Refusal(ServerErrorCode code) : Exception(code.ToString())
{
    public ServerErrorCode Code => code;
}

/// <summary>One area of the server's work, such as bags or creatures. Its members are called one at a time, so nothing needs a lock.</summary>
abstract class Feature
{
    public World World { get; set; } = null!;

    protected GameRules Rules => World.Rules;
    protected DateTimeOffset Now => World.Now;

    /// <summary>The place's own time, which its creatures and loot go by. It stands still when the place does.</summary>
    protected DateTimeOffset TimeIn(Place place) => Now - place.Stood;

    /// <summary>The time as messages carry it, in seconds since 1970.</summary>
    protected int Seconds => (int)Now.ToUnixTimeSeconds();

    /// <summary>The number of the day, for anything that happens once a day.</summary>
    protected int Today => DateOnly.FromDateTime(Now.LocalDateTime).DayNumber;

    /// <summary>Registers the feature's requests and the news that it listens to. All features have been created by then.</summary>
    public virtual void Start() { }

    /// <summary>Called once for each account, before its first log-in since this feature was added. This is where first gifts are given.</summary>
    public virtual void Welcome(Account account) { }

    /// <summary>Adds what others may want to know about an account that isn't in memory.</summary>
    public virtual void FillCard(Account account, Card card) { }

    /// <summary>Adds the feature's share of the log-in reply. A player may be sent that reply several times in one visit.</summary>
    public virtual void FillLogin(Player player, LoginResponse reply) { }

    /// <summary>Sends what has to follow each log-in reply, before the scene.</summary>
    public virtual void AfterLogin(Player player) { }

    /// <summary>
    /// Called when the first player is about to enter a place, even if he is returning to it after a restart of the server. The place is forgotten
    /// when the last player has left.
    /// </summary>
    public virtual void Open(Place place) { }

    /// <summary>
    /// Adds what a place has to remember when the server ends. Called before each save. <see cref="Open"/> finds it in
    /// <see cref="Place.Memory"/>.
    /// </summary>
    public virtual void Remember(Place place, Memory memory) { }

    /// <summary>Called when the client is about to be sent to the player's place, or to the map if he is looking at it.</summary>
    public virtual void BeforeScene(Player player, S2C_sceneInfo scene) { }

    /// <summary>Called when the client has been sent to the player's place, or to the map, and is loading it.</summary>
    public virtual void AfterScene(Player player) { }

    /// <summary>Adds the feature's share of what is in the place that the client has just loaded.</summary>
    public virtual void FillScene(Player player, SceneContents contents) { }

    /// <summary>Adds the units that come and go with a player, as everybody sees them. The first is his hero.</summary>
    public virtual void FillParty(Player player, List<ProtoSceneUnit> party) { }

    /// <summary>
    /// Called when the client has been told what is in the place, even after a look at the map. From now on it hears everything that happens there.
    /// Anything that should begin only when a hero arrives listens for <see cref="HeroArrived"/> instead.
    /// </summary>
    public virtual void AfterReady(Player player) { }

    /// <summary>
    /// Called when the player leaves his place, for another one or for good, even if his client never finished loading it.
    /// <see cref="Player.Place"/> is still the old one.
    /// </summary>
    public virtual void Leave(Player player) { }

    public virtual void LogOut(Player player) { }

    /// <summary>
    /// Called once in every <see cref="GameRules.PushInterval"/>. A feature with a longer interval compares its next time with <see cref="Now"/>.
    /// </summary>
    public virtual void Tick() { }

    protected T Get<T>() where T : Feature => World.Get<T>();

    protected void On<T>(ClientRequestId command, Action<Player, T> handle) where T : class, new() =>
        World.Serve<T>(command, (session, request) => handle(session.Player!, request));

    /// <summary>Handles a request without a body.</summary>
    protected void On(ClientRequestId command, Action<Player> handle) => World.Serve(command, session => handle(session.Player!));

    /// <summary>Passes news of this type to everything that listens for it, at once. Call it after the change.</summary>
    protected void Announce<T>(T news) where T : notnull => World.Announce(news);

    protected void Listen<T>(Action<T> hear) => World.Listen(hear);

    /// <summary>Refuses the request unless the condition holds. Call it before anything is changed.</summary>
    protected static void Require([DoesNotReturnIf(false)] bool condition, ServerErrorCode otherwise)
    {
        if (!condition) throw new Refusal(otherwise);
    }

    /// <summary>Whether an amount is within a limit from the tables. Other worlds may leave a limit out, which makes it 0: then any amount is.</summary>
    protected static bool IsWithin(uint limit, int amount) => limit == 0 || amount <= limit;
}
