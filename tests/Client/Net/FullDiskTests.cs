extern alias server;
using System.IO;
using Microsoft.Data.Sqlite;
using Mox.Game;
using Mox.GUI;
using Mox.Network;
using request;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Net;

/// <summary>Another program holds the file, so that every save fails as on a full disk.</summary>
public sealed class FullDiskTests : PlayedTests
{
    const int Wood = 1001, PedlarsBox = 6211;
    const string Reason = "Another program is using the saved game";

    SqliteConnection LockFile()
    {
        var other = new SqliteConnection($"Data Source={Path.Combine(Storage.Folder, "..", "server.db")};Pooling=False");
        other.Open();
        using var command = other.CreateCommand();
        command.CommandText = "BEGIN IMMEDIATE";
        command.ExecuteNonQuery();
        return other;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_who_arrives_while_saving_fails_is_told_once_he_can_see_the_place(bool failsBefore)
    {
        game.Prepare("""{ "Saved": { "Bag": { "FreeGold": 100 } } }""");
        using var other = LockFile();
        if (failsBefore) Assert.False(game.Server.World.Save());
        game.LogIn();
        game.Until("the loading screen", () => PanelManager.IsLoadingShown);
        game.Until("the server to know that he is there", () => game.Server.World.Ask(() => game.Server.World.Players.Any(player => player.IsReady)));
        if (!failsBefore) Assert.False(game.Server.World.Save());
        game.Until("the place", () => !PanelManager.IsLoadingShown);
        Assert.DoesNotContain(Scenes.FindAll<Label>(), label => label.Text.Contains(Reason, StringComparison.Ordinal));
        game.UntilText(Reason);
    }

    [Fact]
    public void A_player_who_returns_after_an_hour_of_failed_saves_has_lost_nothing()
    {
        const int Neighbour = 50;
        var world = game.Server.World;
        game.Server.PatchAccount(Neighbour, new() { ["Name"] = "Ada" });
        Assert.True(world.Save());
        using (LockFile())
        {
            game.Server.PatchAccount(Neighbour, new() { ["Name"] = "Eve" });
            SaveForAnHour();
            Assert.Equal("Eve", world.Ask(() => world.FindAccount(Neighbour)!.Name));
        }
        // Once it's saved, an unused account does leave the memory.
        Assert.True(world.Save());
        var before = world.Ask(() => world.FindAccount(Neighbour)!);
        SaveForAnHour();
        Assert.NotSame(before, world.Ask(() => world.FindAccount(Neighbour)!));
        Assert.Equal("Eve", world.Ask(() => world.FindAccount(Neighbour)!.Name));

        void SaveForAnHour() => world.Ask(() =>
        {
            for (var save = 0; save < 1900; save++) world.Store.Collect(_ => false, Moment.BetweenTurns);
            return true;
        });
    }

    [Fact]
    public void Players_read_that_saving_fails_and_nothing_is_paid_out_until_it_works()
    {
        game.Prepare("""{ "Saved": { "Bag": { "FreeGold": 100 } } }""");
        game.WalkIn();
        using var other = LockFile();
        bool Give() => game.Ask((world, me) =>
        {
            var before = world.Get<Bags>().Count(me, Wood);
            try { world.Get<Bags>().Give(me, Goods.Of(Wood)); }
            catch (Refusal refusal) when (refusal.Code == Refusals.NotKept) { }
            return world.Get<Bags>().Count(me, Wood) > before;
        });
        Assert.True(Give());
        Assert.False(game.Server.World.Save());
        game.UntilText(Reason);
        Assert.False(Give());
        // Things bought with gold could be lost as well.
        ShopItemMgr.Instance.BuyItemByDiamond(PedlarsBox);
        game.UntilFault($"Command Id: {(int)ClientRequestId.PAY_DIAMONDS} ");
        Assert.Equal((100, 0), (PlayedGame.Data.GetTotalGold(), ShopItemMgr.Instance.m_ShopSupplyList.Count));
        PlayedGame.Data.SendData(new AdsRewardReq(), ClientRequestId.CMD_GET_ADS_REWARD);
        game.UntilFault($"Command Id: {(int)ClientRequestId.CMD_GET_ADS_REWARD} ");
        long Learn(int exp) => game.Ask((world, me) =>
        {
            world.Get<Heroes>().GainExp(me, exp);
            return me.Hero.heroExp;
        });
        Assert.Equal(0, Learn(5));
        // Loot left behind on leaving a place goes with the hero, and reaches the bag once there is room on the disk.
        const int hide = 1707;
        int Hides() => game.Ask((world, me) => world.Get<Bags>().Count(me, hide));
        game.OnServer((world, me) => world.Get<Loots>().Drop(me, [new ItemCount(hide, 2)], me.Position + new System.Numerics.Vector2(0, 15)));
        game.TravelTo(23000201);
        Assert.Equal(0, Hides());
        // Gold that he earns now is paid out later, but only once.
        Assert.True(game.Ask((world, me) => world.Get<Bags>().TryGive(me, new() { Gold = 7 })));

        other.Close();
        Assert.True(game.Server.World.Save());
        game.UntilText("Saving works again");
        Assert.True(Give());
        Assert.Equal((5, 2), (Learn(0), Hides()));
        // The refused reward for an advert is not lost for an hour.
        PlayedGame.Data.SendData(new AdsRewardReq(), ClientRequestId.CMD_GET_ADS_REWARD);
        game.Until("his gold", () => PlayedGame.Data.GetTotalGold() == 127);
        game.LogInAgain();
        Assert.Equal(127, PlayedGame.Data.GetTotalGold());
    }
}
