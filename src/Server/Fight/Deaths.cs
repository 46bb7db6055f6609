namespace Nerrin.Server;

sealed class DeathCounts
{
    public int Killed { get; set; }

    /// <summary>How often the hero has died without a killer, for example of hunger.</summary>
    public int Perished { get; set; }

    /// <summary>How often the hero has died in a place where dead heroes leave their things.</summary>
    public int InTheWild { get; set; }

    /// <summary>When the hero was last revived, in seconds since 1970; 0 in his first life.</summary>
    public int RevivedAt { get; set; }
}

/// <summary>
/// A dead hero lies where he fell until his player asks to be revived or logs in again. Then he wakes with full health by the entrance of his home
/// or, if he fell at a friend's, of the friend's home.
/// </summary>
sealed class Deaths : Feature
{
    public override void Start()
    {
        On(ClientRequestId.SCENE_UNIT_LOAD_SUCEESS, TellCounts);
        On(ClientRequestId.SCENE_ASK_REVIVE, Revive);
    }

    public override void FillLogin(Player player, LoginResponse reply)
    {
        if (Fights.Of(player).IsAlive) return;
        Restore(player);
        player.Account.PutAtEntrance(WakesIn(player.Account));
    }

    public void Count(Player player, long killer)
    {
        var counts = player.Account.Saved<DeathCounts>();
        if (killer == player.Uid) counts.Perished++;
        else counts.Killed++;
        if (RaidConfig.GetConfig((uint)player.Raid.Id) is { TakesThings: true }) counts.InTheWild++;
        Announce(new HeroDied(player, killer));
    }

    void Revive(Player player)
    {
        // A player may ask twice to be revived. If his hero is alive already, he is only sent the hero's record once more.
        var (wasDead, home) = (!Fights.Of(player).IsAlive, WakesIn(player.Account));
        if (wasDead)
        {
            Restore(player);
            // Blows that were on their way when the hero died must not hit him after he is revived.
            Get<Shelter>().Begin(player);
        }
        player.Send(ServerPushId.SYNC_PLAYER_REVIVE, new S2C_syncRevive { playerId = player.Uid, raidId = home.Id, mainHero = player.Hero });
        if (wasDead) Get<Places>().Enter(player, home);
    }

    /// <summary>Where a dead hero wakes: at the friend's home if he fell there, or in his own if the friend's has closed in the meantime.</summary>
    Raid WakesIn(Account account) =>
        Get<Neighbors>().FindRaid(account, account.RaidId) is { IsNeighborHome: true } visited && Get<Places>().IsOpen(account, visited) ? visited : Rules.Home;

    void Restore(Player player)
    {
        Fights.Of(player).Hp = Fights.Of(player).MaxHp;
        player.Hero.hunger = Math.Max(player.Hero.hunger, Rules.HeroHunger);
        player.Hero.thirst = Math.Max(player.Hero.thirst, Rules.HeroThirst);
        player.Account.Saved<DeathCounts>().RevivedAt = Seconds;
    }

    void TellCounts(Player player)
    {
        var counts = player.Account.Saved<DeathCounts>();
        player.Send(ServerPushId.SYNC_UNIT_DEAD_INFO, new S2C_syncUnitDead
        {
            deadCount = counts.Killed + counts.Perished, killedDeadCount = counts.Killed, selfDeadCount = counts.Perished, raidDeadCount = counts.InTheWild,
            survivalPeriod = Seconds - Math.Max(counts.RevivedAt, player.Account.RegisteredAt),
        });
    }
}
