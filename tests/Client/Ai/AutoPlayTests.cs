extern alias server;
using System.Threading.Tasks;
using Jq.ConfigGen;
using Mox.CutGrass;
using Mox.Game;
using Nerrin.Client.Tests.Net;
using Server = server::Nerrin.Server;

namespace Nerrin.Client.Tests.Ai;

/// <summary>Heroes who play by themselves: the player's on "Auto", and the stranger.</summary>
public sealed class AutoPlayTests : PlayedTests
{
    const uint Home = 23000001, DryCreek = 23000104, QuietHollow = 23000201, WalledGarden = 23005201, Sentry = 10702001;
    const int Berries = 1701, Gold = 1821, Axe = 2701, Pick = 2702;

    public AutoPlayTests() => game.WalkIn();

    static int Standing => GatherMgr.Instance.ResDicValues.Where(res => res.resource.type is 1 or 2).Sum(res => res.resource.hp);

    BaseUnit Conjure(float metresAhead)
    {
        var at = Driver.Hero.LocalPosition;
        var id = game.Ask((world, me) => world.Get<Server.Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Sentry)!, new Vector2(at.X, at.Z - metresAhead), 180).Id);
        game.Until("the enemy", () => Driver.Data.GetPlayerUnit((ulong)id) is { CanUseRes: true });
        return Driver.Data.GetPlayerUnit((ulong)id)!;
    }

    [Fact]
    public void Auto_fights_enemies_close_by_and_then_gathers_until_the_stick_is_touched()
    {
        var enemy = Conjure(4.8f);
        var berries = PlayerItemManager.Instance.GetItem(Berries)!.m_ItemTotalCount;
        game.Click("Hud/Auto");
        game.Until("the hero to win", () => enemy.IsDead);
        game.Until("the berries", () => PlayerItemManager.Instance.GetItem(Berries)!.m_ItemTotalCount > berries);

        game.HoldUntil(Key.S, "the end of Auto", () => !Driver.Data.IsInAuto);
        game.Play(2);
        var rest = Driver.Hero.LocalPosition;
        game.Play(2);
        Assert.Equal(rest, Driver.Hero.LocalPosition);
        Assert.DoesNotContain(game.ServerLog, line => line.Contains("reports", StringComparison.Ordinal));
    }

    [Fact]
    public void Switching_Auto_off_stops_the_hero_on_his_way()
    {
        game.Click("Hud/Auto");
        game.Until("the hero to walk", () => Driver.Hero.State.IsMove);
        game.Click("Hud/Auto");
        game.Play(0.1);
        Assert.Equal((false, 0), (Driver.Hero.State.IsMove, Driver.Hero.CurrentSpeed));
    }

    [Fact]
    public void Auto_gives_up_on_things_behind_a_wall()
    {
        // Indoors: the nearest bush lies straight behind the front wall.
        game.WalkTo(new Vector3(1, 0, 1.2f));
        game.WalkTo(new Vector3(3.2f, 0, 0.8f));
        var before = Standing;
        game.Click("Hud/Auto");
        game.Until("the hero to gather something", () => Standing < before, 30);
    }

    [Fact]
    public void An_enemy_outside_the_fence_does_not_keep_Auto_from_gathering()
    {
        var enemy = Conjure(2);
        var outside = new Vector3(-30, 0, -3);
        var before = Standing;
        game.Click("Hud/Auto");
        game.Until("the hero to gather something", () =>
        {
            enemy.LocalPosition = enemy.ServerSyncPosition = outside;
            return Standing < before;
        }, 40);
        Assert.False(enemy.IsDead);
    }

    [Fact]
    public void At_home_Auto_attacks_intruders_and_cuts_the_grass()
    {
        var enemy = Conjure(12);
        game.Click("Hud/Auto");
        game.Until("the hero to win", () => enemy.IsDead, 30);
        Driver.Data.SendServerToChangeAutoState();

        var grass = CutGrassMgr.Instance.NearestGrass(Driver.Hero.LocalPosition, 30)!.Value;
        Driver.Hero.LocalPosition = Driver.Hero.ServerSyncPosition = grass - Vector3.UnitZ;
        Driver.Hero.SetFacing(0);
        game.Click("Hud/Auto");
        game.Until("a cut", () => CutGrassMgr.Instance.NearestGrass(grass, 0.1f) == null);
    }

    [Fact]
    public void Auto_goes_round_a_trap_and_gets_out_of_one()
    {
        game.TravelTo(QuietHollow);
        game.Click("MessageBox/Yes");
        game.Until("the trap", () => Driver.Data.playerUnits.GetUnits().Exists(unit => unit is TrapUnit { CanUseRes: true }));
        var trap = Driver.Data.playerUnits.GetUnits().OfType<TrapUnit>().Single();
        Driver.Hero.LocalPosition = Driver.Hero.ServerSyncPosition = trap.LocalPosition + new Vector3(0, 0, 2.4f);
        var enemy = Conjure(4.8f);
        enemy.PlayerObj.Object.GetComponent<Mox.AI.EnemyAgent>()!.DestroyNow();
        game.Click("Hud/Auto");
        var nearest = float.MaxValue;
        game.Until("the hero to win", () =>
        {
            nearest = Math.Min(nearest, Vector3.Distance(Driver.Hero.LocalPosition, trap.LocalPosition));
            return enemy.IsDead;
        });
        Assert.True(nearest > trap.Reach + Driver.Hero.BodyRadius, $"he came within {nearest} m");

        Driver.Hero.LocalPosition = Driver.Hero.ServerSyncPosition = trap.LocalPosition + new Vector3(0.3f, 0, 0);
        game.Until("a safe place", () => Vector3.Distance(Driver.Hero.LocalPosition, trap.LocalPosition) > trap.Reach, 2);
    }

    [Fact]
    public void Auto_fetches_a_coin_that_fell_out_of_reach()
    {
        var before = Driver.Data.GetTotalGold();
        game.OnServer((world, me) => world.Get<Server.Loots>().Drop(me, [new(Gold, 1)], new Vector2(8, -14)));
        game.Click("Hud/Auto");
        game.Until("the coin", () => Driver.Data.GetTotalGold() > before, 12);
    }

    [Fact]
    public void Auto_says_why_it_is_waiting_and_stops_when_the_hero_is_badly_hurt()
    {
        game.Click("Hud/Auto");
        game.UntilText("To gather the rest, Auto needs: Axe", seconds: 40);
        Assert.DoesNotContain(GatherMgr.Instance.ResDicValues, Mox.AI.PlayerAutoAI.CheckCanGather);
        Assert.Equal("Idle", Driver.Text("Hud/Auto/Label"));

        game.OnServer((world, me) => world.Get<Server.Fights>().Harm(me, me.Hero.hp - 20));
        game.UntilText("Auto stops when you're badly hurt");
        Assert.False(Driver.Data.IsInAuto);
        game.Click("Hud/Auto");
        Assert.False(Driver.Data.IsInAuto);
    }

    [Fact]
    public void Auto_soon_knows_everything_within_reach_even_on_a_slow_machine()
    {
        const float Frame = 0.1f;
        game.TravelTo(DryCreek);
        var furthest = GatherMgr.Instance.ResDicValues.Select(res => res._objTransform!.Position).MaxBy(at => Vector3.Distance(at, Driver.Hero.LocalPosition));
        var ground = new Mox.Engine.OwnGround();
        for (var seconds = 0f; seconds < 4; seconds += Frame)
        {
            game.Frame(Frame);
            ground.Spread(Driver.Hero.LocalPosition);
        }
        Assert.True(ground.LeadsTo(furthest, 3));
    }

    [Fact]
    public void Auto_finds_its_way_out_from_between_rocks()
    {
        game.TravelTo(DryCreek);
        Driver.Hero.LocalPosition = Driver.Hero.ServerSyncPosition = new Vector3(-17.4f, 0, -15);
        var before = Standing;
        game.Click("Hud/Auto");
        game.Until("the hero to gather something", () => Standing < before, 20);
    }

    /// <summary>In the garden, the gate opens only when the wardens are dead; in the hollow, a stranger leans against the trees.</summary>
    [Theory]
    [InlineData(Home, 60)]
    [InlineData(DryCreek, 120)]
    [InlineData(QuietHollow, 240)]
    [InlineData(WalledGarden, 60)]
    public void Auto_never_stands_still_for_long_while_there_is_something_left_to_do(uint place, double seconds)
    {
        Prefs.SetInt(Mox.Constants.PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Parse($"{Axe},1;{Pick},1")));
        if (place != Home) game.TravelTo(place);
        if (place == WalledGarden)
        {
            game.Click("Skip");
            game.Play(1.5);
            game.WalkTo(new Vector3(0.4f, 0, -8), 1);
        }
        game.Click("Hud/Auto");

        var (stoodAt, since, end) = (Driver.Hero.LocalPosition, Clock.Time, Clock.Time + seconds);
        while (Clock.Time < end)
        {
            game.Play(0.1);
            // Only the hero's actions count here, so he is healed.
            if (Driver.Hero.userHeroData is { } hero && hero.hp < hero.hpMax / 2) game.OnServer((world, me) => world.Get<Server.Fights>().Harm(me, me.Hero.hp - hero.hpMax));
            if (GatherMgr.Instance.GatherCDTime > 0 || Driver.Hero.State.InSkill() || Vector3.Distance(stoodAt, Driver.Hero.LocalPosition) > 0.5f
                || !GatherMgr.Instance.ResDicValues.Any(Mox.AI.PlayerAutoAI.CheckCanGather)) (stoodAt, since) = (Driver.Hero.LocalPosition, Clock.Time);
            Assert.True(Clock.Time - since < 6, $"he stands at {stoodAt}, {end - Clock.Time:0} s before the end");
        }
        Assert.True(Driver.Data.IsInAuto);
    }

    [Fact]
    public void On_a_shore_Auto_ignores_things_across_the_lake()
    {
        Prefs.SetInt(Mox.Constants.PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.TravelTo(WalledGarden);
        game.Click("Skip");
        game.Play(1.5);
        var shore = Driver.Hero.LocalPosition = Driver.Hero.ServerSyncPosition = new Vector3(0.8f, 0, 20);
        game.OnServer((world, me) => world.Get<Server.Loots>().Drop(me, [new(Gold, 1)], new Vector2(0, 7)));
        game.Play(1);
        Assert.Contains(GatherMgr.Instance.ResDicValues, Mox.AI.PlayerAutoAI.CheckCanGather);
        game.Click("Hud/Auto");
        game.Until("the reason", () => Driver.Text("Hud/Auto/Label") == "Idle", 5);
        for (var second = 0; second < 35; second++)
        {
            game.Play(1);
            Assert.Equal((shore, "Idle"), (Driver.Hero.LocalPosition, Driver.Text("Hud/Auto/Label")));
        }

        // Things on the hero's own side are still fetched.
        var before = Driver.Data.GetTotalGold();
        game.OnServer((world, me) => world.Get<Server.Loots>().Drop(me, [new(Gold, 1)], new Vector2(-6, 24)));
        game.Until("the coin", () => Driver.Data.GetTotalGold() > before, 12);
    }

    [Fact]
    public void Auto_ends_when_the_hero_leaves_the_place()
    {
        game.TravelTo(QuietHollow);
        game.Click("MessageBox/Yes");
        game.Click("Hud/Auto");
        game.OnServer((world, me) => world.Get<Server.Places>().SendToMap(me));
        game.UntilHome();
        Assert.False(Driver.Data.IsInAuto);
    }

    [Fact]
    public async Task Auto_leaves_a_neighbours_things_alone()
    {
        using (await Peer.Enter(game.Server.Port, 50)) { }
        game.LogInAgain();
        game.TravelTo(RaidConfig.neighbor1);
        game.Click("MessageBox/Yes");
        var grass = Scenes.FindAll<FastGrass>().First().Transform.Position;
        Driver.Hero.LocalPosition = Driver.Hero.ServerSyncPosition = grass - Vector3.UnitZ;
        game.Press(Key.W);
        game.Hold(Key.Space, 3);
        game.Click("Hud/Auto");
        game.Play(3);
        // Every refusal would be logged as a fault.
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void The_stranger_gathers_and_hits_back()
    {
        game.TravelTo(QuietHollow);
        var stranger = Driver.Data.playerUnits.GetUnits().OfType<RobotUnit>().Single();
        var before = Standing;
        game.Until("a felled tree and a picked bush", () => Standing <= before - 3, 40);
        Assert.Equal(Driver.Hero.userHeroData!.hpMax, Driver.Hero.userHeroData.hp);

        stranger.SetAttacker(Driver.Hero);
        game.Until("the blow", () => Driver.Hero.userHeroData.hp < Driver.Hero.userHeroData.hpMax);
        game.Play(3);
        Assert.Equal(Driver.Hero.userHeroData.hp, game.Ask((_, me) => me.Hero.hp));
        Assert.DoesNotContain(game.ServerLog, line => line.Contains("reports", StringComparison.Ordinal));
    }

    [Fact]
    public void Client_and_server_agree_on_a_tree_that_two_heroes_strike_at_once()
    {
        game.TravelTo(QuietHollow);
        game.Click("MessageBox/Yes");
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Parse($"{Axe},1")));
        var stranger = Driver.Data.playerUnits.GetUnits().OfType<RobotUnit>().Single();
        game.Until("the stranger to think", () => Scenes.FindAll<Mox.AI.RobotAgent>().Any());
        Scenes.FindAll<Mox.AI.RobotAgent>().Single().DestroyNow();
        var tree = game.Approach("Tree");
        game.WalkTo(tree._objTransform!.Position, 1.2f);
        stranger.LocalPosition = stranger.ServerSyncPosition = tree._objTransform.Position;
        // The stranger may have struck the tree before, and leaves the last piece to the player.
        const int before = 5;
        tree.resource.hp = game.Ask((world, me) => world.Get<Server.Resources>().Find(me.Place, tree.resource.globalId)!.Record.hp = before);
        var ai = new Mox.AI.RobotAI(stranger);
        Assert.True(ai.CheckHaveGatherRes());
        tree.Gather();
        ai.StartGather();
        game.Play(1.5);
        var left = game.Ask((world, me) => world.Get<Server.Resources>().Find(me.Place, tree.resource.globalId)!.Record.hp);
        Assert.Equal((before - 2, before - 2), (tree.resource.hp, left));
    }
}
