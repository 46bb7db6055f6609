namespace Nerrin.Server;

/// <summary>
/// Protects a hero who has just arrived, or at whose home the dead have just turned up, so that he has a moment to look around. At home he is safe
/// until his client reports that the moment is over or that the player has closed the panels that greeted him; without a report, the protection ends
/// by itself. Where players meet, no creature sees him and nobody can harm him, unless he strikes first. A player who loses his connection there, or
/// whom a blow brings back from the map, is sheltered again at most once a minute.
/// </summary>
sealed class Shelter : Feature
{
    const int JustArrivedText = 5300005;
    public static readonly TimeSpan Arrival = TimeSpan.FromSeconds(8);

    /// <summary>The shortest time between two shelters in the same place. Without it, a player who kept disconnecting could never be hit.</summary>
    static readonly TimeSpan Pause = TimeSpan.FromMinutes(1);

    /// <summary>
    /// The heroes who have come to the place, and have neither left it for good nor died since. Each has the time when he was last
    /// sheltered again.
    /// </summary>
    sealed class Returned : Dictionary<long, DateTimeOffset>;

    sealed class Sheltered
    {
        /// <summary>When the protection ends; null until the hero has arrived.</summary>
        public DateTimeOffset? Until;

        /// <summary>Whether a blow has closed the player's map, and his client is still loading the place.</summary>
        public bool IsBroughtBack;

        /// <summary>The players who have been told that they can't harm him yet.</summary>
        public readonly HashSet<long> Told = [];
    }

    public override void Start()
    {
        On(ClientRequestId.SCENE_INVINCIBLE_END, Leave);
        Listen<HeroArrived>(arrival => Arrive(arrival.Player));
        Listen<HeroLeft>(news => news.Place.Note<Returned>().Remove(news.Uid));
        Listen<HeroDied>(death => death.Player.Place.Note<Returned>().Remove(death.Player.Uid));
    }

    /// <summary>A hero whom a blow brings back from the map can't defend himself until his client has loaded the place.</summary>
    public override void BeforeScene(Player player, S2C_sceneInfo scene)
    {
        if (!player.FightsOnServer || scene.strikerId == 0) return;
        Arrive(player);
        player.Note<Sheltered>().IsBroughtBack = true;
    }

    public override void AfterReady(Player player) => player.Note<Sheltered>().IsBroughtBack = false;

    void Arrive(Player player)
    {
        var returned = player.Place.Note<Returned>();
        if (player.FightsOnServer && !returned.TryAdd(player.Uid, default))
        {
            if (Now < returned[player.Uid] + Pause) return;
            returned[player.Uid] = Now;
        }
        player.Note<Sheltered>().Told.Clear();
        player.Note<Sheltered>().Until = player.FightsOnServer ? Now + Arrival
            : Now.AddSeconds(Get<Places>().IsAtHome(player) ? FightRule.Greeting : FightRule.Look);
    }

    /// <summary>Call this when enemies come upon a hero who is already there. His client starts the same moment by itself.</summary>
    public void Begin(Player player)
    {
        if (!Covers(player)) player.Note<Sheltered>().Until = Now.AddSeconds(FightRule.Look);
    }

    public override void Leave(Player player) => player.Note<Sheltered>().Until = Now;

    /// <summary>Tells a player why his blow won't hurt the hero that he is aiming at, but only the first time.</summary>
    public void Explain(Player attacker, Player meant)
    {
        if (Covers(meant, Fights.Of(attacker)) && meant.Note<Sheltered>().Told.Add(attacker.Uid)) attacker.Send(ServerPushId.SYNC_ONE_MESSAGE_ID, new IntInfo { value = JustArrivedText });
    }

    public bool Covers(Player player) => Now < player.Note<Sheltered>().Until;

    /// <summary>
    /// Whether the player is sheltered from that attacker. A quarrel between the two ends the shelter, but not while a blow is bringing him back from the map.
    /// </summary>
    public bool Covers(Player player, Fighter attacker) =>
        Covers(player) && (player.Note<Sheltered>().IsBroughtBack || !Get<Quarrels>().IsBetween(Fights.Of(player), attacker));
}
