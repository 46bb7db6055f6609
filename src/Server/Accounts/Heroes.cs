namespace Nerrin.Server;

/// <summary>A hero has reached a level. Announced once for each level, before the clients are sent his new record.</summary>
sealed record LevelGained(Player Player, int Level);

/// <summary>The hero's record has been sent to the clients.</summary>
sealed record HeroTold(Player Player);

/// <summary>Experience that a hero earned while his player was disconnected or the disk was full. He gets it afterwards.</summary>
sealed class Learned
{
    public int Exp { get; set; }
}

/// <summary>The hero's record, his experience and his level.</summary>
sealed class Heroes : Feature
{
    public override void FillLogin(Player player, LoginResponse reply)
    {
        reply.userHeroList.Add(player.Hero);
        reply.profile!.mainHeroId = player.Hero.heroId;
    }

    /// <summary>Sends the hero's changed record to his player, and to everyone who can see him.</summary>
    public void Tell(Player player, ServerPushId change = ServerPushId.HERO_SINGLE_INFO)
    {
        player.Send(change, player.Hero);
        if (player.HasArrived) player.Place.Tell(change, player.Hero, except: player);
        Announce(new HeroTold(player));
    }

    public override void Start() => Listen<SavingChanged>(_ =>
    {
        foreach (var player in World.Players.Where(player => player.IsReady)) AfterReady(player);
    });

    public override void AfterReady(Player player)
    {
        var learned = player.Account.Saved<Learned>();
        var exp = learned.Exp;
        learned.Exp = 0;
        GainExp(player, exp);
    }

    /// <summary>Gives a hero experience. If his player isn't logged in, he gets it when he is back.</summary>
    public void GainExp(long hero, int exp)
    {
        if (World.Find(hero) is { } player) GainExp(player, exp);
        else World.FindAccount(hero)?.Saved<Learned>().Exp += exp;
    }

    public void GainExp(Player player, int exp)
    {
        if (exp <= 0) return;
        if (!World.IsKept)
        {
            player.Account.Saved<Learned>().Exp += exp;
            return;
        }
        var hero = player.Hero;
        hero.heroExp += exp;
        while (hero.level <= Rules.LevelSteps.Count && hero.heroExp >= Rules.LevelSteps[hero.level - 1])
        {
            hero.heroExp -= Rules.LevelSteps[hero.level - 1];
            Announce(new LevelGained(player, ++hero.level));
        }
        if (hero.level > Rules.LevelSteps.Count) hero.heroExp = 0;
        var change = new HeroExpChange { heroId = hero.heroId, addExp = exp, curExp = hero.heroExp, curLevel = hero.level };
        player.Send(ServerPushId.HERO_EXP_CHANGE, new HeroExpChangeList { uid = player.Uid, changeList = { change } });
        Tell(player);
    }
}
