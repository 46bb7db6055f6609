namespace Nerrin.Server;

/// <summary>
/// Protects a hero who has just arrived, so that he gets a moment to look around. At home he is safe until his client reports that the moment is
/// over, or that the player has closed the panels that greet him; without a report the protection ends by itself. Where players meet, no creature
/// sees or strikes him meanwhile, unless he strikes first.
/// </summary>
sealed class Shelter : Feature
{
    static readonly TimeSpan Arrival = TimeSpan.FromSeconds(8);

    sealed class Sheltered
    {
        /// <summary>When the protection ends; null until the hero has arrived.</summary>
        public DateTimeOffset? Until;
    }

    public override void Start() => On(ClientRequestId.SCENE_INVINCIBLE_END, Leave);

    public override void AfterReady(Player player)
    {
        player.Note<Sheltered>().Until = player.Place.Raid.Shared ? Now + Arrival
            : Now.AddSeconds(Get<Places>().IsAtHome(player) ? FightRule.Greeting : FightRule.Look);
    }

    public override void Leave(Player player) => player.Note<Sheltered>().Until = Now;

    public bool Covers(Player player) => Now < player.Note<Sheltered>().Until;
}
