extern alias server;
using System.Threading.Tasks;
using Jq.ConfigGen;
using Mox.Network;
using Nerrin.Client.Tests.Net;

namespace Nerrin.Client.Tests.WorldMap;

public sealed class FullPlaceTests
{
    const int DryCreek = 23000104;
    const long Other = 50;

    /// <summary>The other player has been disconnected, so his spot is kept.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_whose_spot_has_been_taken_meanwhile_stands_in_front_of_the_place(bool restarts)
    {
        var rules = PlayedGame.Rules;
        using var game = new PlayedGame(rules with { Raids = [.. rules.Raids.Select(raid => raid.Id == DryCreek ? raid with { Room = 1 } : raid)] });
        game.Prepare($$"""{ "RaidId": {{DryCreek}} }""");
        game.WalkIn();
        PlayedGame.Data.LogOut();
        game.Skip(700);
        game.Server.Put(Other, DryCreek);
        using (EnterAsOther(game)) { }
        game.Until("the other player to be gone", () => !game.Server.Where(Other)!.Value.IsOnline);
        if (restarts) game.Restart(secondsAway: 10);

        game.LogIn();
        game.UntilHome();
        Assert.Equal((RaidConfig.World, DryCreek), (PlayedGame.Data.CurrentRaidId, (int)PlayedGame.Data.LastRaidId));
        game.UntilText("Your spot there has been taken");
        game.UntilText("1/8 players");
        PlayedGame.Data.SendData(new request.EnterRaidReq { raidId = DryCreek }, ClientRequestId.SCENE_ENTER_RAID);
        game.UntilFault("5301");
        game.Skip(700);
        PlayedGame.Data.SendData(new request.EnterRaidReq { raidId = DryCreek }, ClientRequestId.SCENE_ENTER_RAID);
        game.UntilHome();
        Assert.Equal((uint)DryCreek, PlayedGame.Data.CurrentRaidId);
    }

    /// <summary>A disconnected player's spot is kept, but anybody who sets out to meet him would find nobody.</summary>
    [Fact]
    public void The_map_does_not_count_disconnected_players()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        RaidManager.Instance.TryEnterRaid(RaidConfig.World);
        game.UntilHome();
        game.Server.Put(Other, DryCreek);
        using (EnterAsOther(game)) game.UntilText("1/8 players");
        game.UntilText("0/8 players");
    }

    /// <summary>Waits on the test's own thread, which is the game's.</summary>
    static Peer EnterAsOther(PlayedGame game) => Task.Run(() => Peer.Enter(game.Server.Port, Other)).GetAwaiter().GetResult();
}
