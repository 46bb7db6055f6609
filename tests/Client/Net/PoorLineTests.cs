extern alias server;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Net;

public sealed class PoorLineTests : PlayedTests
{
    const uint QuietHollow = 23000201;

    [Fact]
    public void A_silently_dead_connection_is_replaced_within_fifteen_seconds()
    {
        game.WalkIn();
        game.Line.Kill(Data.tcpClient.End);
        var end = Clock.RealNow + 15;
        game.UntilHome();
        Assert.InRange(Clock.RealNow, 0, end);
        // A connection that merely stalls for a while isn't dead.
        game.Line.Stall(8);
        game.Play(12);
        Assert.Equal((true, false), (Data.tcpClient.Connected, Data.IsReconnect));
    }

    [Fact]
    public void A_server_that_answers_no_pings_causes_no_warning_and_still_gets_the_report_on_frames()
    {
        game.Server.IsPlain = true;
        game.WalkIn();
        var before = Data.RequestCount;
        for (var second = 0; second < 59; second++)
        {
            game.Play(1);
            Assert.Null(Scenes.Find("PoorConnection"));
        }
        game.Until("the report", () => Data.RequestCount == before + 1, 60);
    }

    [Fact]
    public void In_a_place_of_his_own_the_hero_stands_where_he_was_after_reconnecting()
    {
        game.WalkIn();
        Prefs.SetInt(Mox.Constants.PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.TravelTo(QuietHollow);
        var entrance = Driving.Driver.Hero.LocalPosition;
        game.WalkTo(() => new Vector3(-4, 0, 0), 0.5f);
        var there = Driving.Driver.Hero.LocalPosition;
        Assert.InRange(Vector3.Distance(entrance, there), 2, 100);
        game.LogInAgain();
        Assert.InRange(Vector3.Distance(Driving.Driver.Hero.LocalPosition, there), 0, 0.3f);
    }

    [Fact]
    public void A_player_who_has_taken_over_the_server_reads_why_once_after_reconnecting()
    {
        const string Why = "Yours carries on";
        game.WalkIn();
        Data.NoteTakeover();
        game.Play(5);
        Assert.False(IsRead());
        game.LogInAgain();
        game.UntilText(Why);
        game.Until("its end", () => !IsRead());
        game.LogInAgain();
        game.Play(10);
        Assert.False(IsRead());

        static bool IsRead() => Scenes.FindAll<Label>().Any(label => label.Text.Contains(Why, StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("cut")]
    [InlineData("dead")]
    public void A_lost_connection_neither_revives_nor_heals_anybody(string line)
    {
        game.WalkIn();
        Prefs.SetInt(Mox.Constants.PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.TravelTo(QuietHollow);
        var there = Driving.Driver.Hero.LocalPosition;
        var (living, hurt) = game.Ask((world, me) =>
        {
            var enemies = Creatures.In(me.Place).OfType<Creature>().ToArray();
            world.Get<Fights>().Kill(enemies[0], me.Uid, me);
            enemies[1].Hp = 7;
            return (Creatures.In(me.Place).Select(dweller => dweller.Id).Where(id => id != enemies[0].Id).ToHashSet(), enemies[1].Id);
        });
        if (line == "cut") game.LogInAgain();
        else
        {
            game.Line.Kill(Data.tcpClient.End);
            game.UntilHome();
        }
        var shown = Data.playerUnits.GetUnits().Select(unit => (long)unit.Pid).Where(id => id is >= UnitIds.FirstCreature and < 3_000_000_000);
        Assert.Equal(living, shown.ToHashSet());
        Assert.Equal(7, Data.GetPlayerUnit((ulong)hurt)!.ClientData.Hp);
        Assert.InRange(Vector3.Distance(Driving.Driver.Hero.LocalPosition, there), 0, 0.3f);
    }

    [Fact]
    public void Logging_out_during_a_reconnect_stops_it()
    {
        game.WalkIn();
        game.Server.Stop();
        game.Until("the reconnect", () => Data.IsReconnect);
        Data.LogOut();
        game.Server.Restart();
        game.Until("the login screen", () => Scenes.Find("Login") != null);
        game.Play(15);
        Assert.Equal((false, false), (Data.tcpClient.Connected, Data.IsReconnect));
    }

    [Fact]
    public void On_a_server_without_pings_a_button_waits_only_for_its_own_answer()
    {
        const int Berries = 1701, Food = 8, Longest = 300;
        game.Server.IsPlain = true;
        game.WalkIn();
        game.Line.Delay(50);
        for (var click = 0; click < 12; click++)
        {
            game.Play(0.3);
            var (sent, isAnswered) = (Clock.RealNow, false);
            HeroMgr.Instance.PutonEquipment(HeroMgr.Instance.MainHero!.heroId, Food, Berries, 0, 0);
            NetworkManager.Instance!.WhenAnswered(() => isAnswered = true);
            game.Until("the answer", () => isAnswered);
            Assert.InRange((Clock.RealNow - sent) * 1000, 50, Longest);
        }
    }
}
