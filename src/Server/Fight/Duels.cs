namespace Nerrin.Server;

sealed class DuelRecord
{
    public int Won { get; set; }
}

/// <summary>
/// Counts the heroes that a player has beaten, and how often he has beaten the rival in the ring. Anyone who beats the rival carries the ring's flag for a while.
/// </summary>
sealed class Duels : Feature
{
    public override void Start()
    {
        Listen<HeroDied>(death =>
        {
            if (death.Killer != death.Player.Uid && World.FindAccount(death.Killer) is { } winner) winner.Saved<DuelRecord>().Won++;
        });
        Listen<EnemyKilled>(kill =>
        {
            if (kill.Killer.Raid.Id != RaidConfig.Ladder) return;
            kill.Killer.Account.Saved<DuelRecord>().Won++;
            Get<Draughts>().Change(kill.Killer, BuffConfig.GuanningFlagBuff);
        });
    }
}
