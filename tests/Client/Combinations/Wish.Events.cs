extern alias server;
using Jq.ConfigGen;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Combinations;

// Things that happen to the hero.
partial record Wish
{
    const int HalfADay = 43200, ARound = 3600;

    static Wish[] Events =>
    [
        Road("a look at the map", LookAtMap) with { Exists = () => !Driver.Hero.IsDead && !Cutscene.HoldsHero && Data.CurrentRaidId != RaidConfig.World },
        Road("a disconnection", game => game.LogInAgain()),
        Road("two disconnections", CutTwice),
        // Until the client notices that the connection is dead, nothing that the hero does is kept.
        Event("a dead connection", game => { game.Line.Kill(Data.tcpClient.End); game.UntilHome(); }),
        Road("no connection for 3 s", game => { game.Line.Stall(3); game.Play(3); }) with { Exists = CanStandBlows },
        Road("no connection for 20 s", game => { game.Line.Stall(20); game.Play(20); ComeBack(game); }) with { Exists = CanStandBlows },
        Road("the server is gone for 10 s", LoseServer),
        Road("a minimised window", PutAway),
        Road("another window takes over", game => game.TakeOver()),
        Road("the game is closed", game => { game.Restart(); game.WalkIn(); }),
        // The client notes once a second what the hero is doing, so the game is killed only after that.
        Road("the game is killed", game => { game.Play(1.1); game.Restart(isKilled: true); game.WalkIn(); }),
        Event("a deadly blow", game => { Harm(game, 1000); game.Play(Fall); }) with { Brings = "Death" },
        Event("death by hunger", game => { Starve(game); game.Play(Fall); }) with { Brings = "Death", Exists = () => !Driver.Hero.IsDead },
        Event("a light blow", game => Harm(game, 5)),
        // An enemy who strikes the hero has seen him, so he no longer sneaks.
        Event("an enemy's blow", BeStruck) with { Brings = "sneaks", Needs = () => false },
        Event("midnight", game => game.Skip(HalfADay)) with { Exists = () => !Mox.Engine.FightManager.IsInFight && !Cutscene.HoldsHero },
        Event("a new level", game => game.OnServer((world, me) => world.Get<Heroes>().GainExp(me, 5000))),
        Event("a raid reaches the hero's home", game => game.OnServer((_, me) => me.Account.Saved<Siege>().NextAt = 1)) with { Exists = () => Data.CurrentRaidId == RaidConfig.Home },
        Event("the place closes", game => { game.Skip(ARound); game.UntilHome(); }) with { Brings = "place", Exists = () => Data.IsInPvpRaid },
        Event("over the field's edge", game => { game.StandAt(Field.WayOut!.Value * 1.05f); game.UntilHome(); })
            with { Brings = "map MessageBox", Exists = () => Field.WayOut != null && Data.myPlayerUnit is { IsDead: false } },
        Event("a resized window", _ => Screen.Resize(960, 1080)),
    ];

    /// <summary>The death panel waits until the player has seen the hero fall, which takes longer in slow motion.</summary>
    const double Fall = 1;

    /// <summary>A hero with little health left who does nothing under attack dies, whatever happens to his connection.</summary>
    static bool CanStandBlows() => Driver.Hero.IsDead || Driver.Hero.ClientData.Hp > 45;

    static Wish Event(string name, Action<PlayedGame> come) => new(name, come) { IsEvent = true };

    /// <summary>However the hero comes back to his place, he goes on with what he was doing there.</summary>
    static Wish Road(string name, Action<PlayedGame> come) => Event(name, come) with { LeadsBack = true };

    /// <summary>Calls what the buttons call, and doesn't press M: a text field would take that as a letter, and some windows close first.</summary>
    static void LookAtMap(PlayedGame game)
    {
        var place = Data.CurrentRaidId;
        GatherMgr.Instance.GoToWorld();
        game.UntilHome();
        game.Play(1);
        RaidManager.Instance.TryEnterRaid(place);
        game.UntilHome();
    }

    /// <summary>The second disconnection comes as soon as the player has the game in front of him again.</summary>
    static void CutTwice(PlayedGame game)
    {
        game.LogInAgain();
        game.Frame();
        game.LogInAgain();
    }

    static void Harm(PlayedGame game, int points) => game.OnServer((world, me) => world.Get<Fights>().Harm(me, points));

    /// <summary>The attacker is out of sight. The first blow of a fight closes whatever is open.</summary>
    static void BeStruck(PlayedGame game)
    {
        var health = Driver.Hero.ClientData.Hp;
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 5));
        Data.pushDelegate.OnReceiveAttackTarget(new map.S2C_unitAttacked { actorId = 5, targetId = (long)Data.myId, damage = 5, currentHp = health - 5 });
    }

    static void LoseServer(PlayedGame game)
    {
        game.Server.Stop();
        game.Play(10);
        game.Server.Restart();
        ComeBack(game);
    }

    /// <summary>The player minimises the window for longer than the game waits for him. If he leaves it open, it does the same after ten minutes.</summary>
    static void PutAway(PlayedGame game)
    {
        GameLoop.TellPause(true);
        JqClient.Engine.CoroutineMgr.Instance.StartCoroutine(Mox.MoxMain.Instance.DelayClearConnect(0));
        game.Play(1);
        GameLoop.TellPause(false);
        game.UntilHome();
    }

    static void ComeBack(PlayedGame game)
    {
        // The game reconnects by itself, even behind the question about reconnecting.
        if (Data.IsLeaveScene || Data.IsReconnect || !Data.tcpClient.Connected) game.UntilHome();
    }

    static void Starve(PlayedGame game)
    {
        game.OnServer((_, me) => (me.Hero.hunger, me.Hero.hp) = (0, 1));
        game.Until("the hero's death", () => Driver.Hero.IsDead, 600);
    }
}
