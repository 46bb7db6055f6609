namespace Nerrin.Server;

/// <summary>
/// Protects a hero who has just arrived. At home he is safe until his client reports that the panels which greet the player are closed, or until too
/// much time has passed. In the wild he gets a moment to look around; where players meet, no creature sees or strikes him meanwhile, unless he strikes
/// first.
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
        var shelter = player.Note<Sheltered>();
        if (player.Place.Raid.Shared) shelter.Until = Now + Arrival;
        else shelter.Until ??= Now.AddSeconds(Get<Places>().IsAtHome(player) ? FightRule.Greeting : FightRule.Look);
    }

    public override void Leave(Player player) => player.Note<Sheltered>().Until = Now;

    public bool Covers(Player player) => Now < player.Note<Sheltered>().Until;
}
