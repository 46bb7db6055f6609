extern alias server;
using System.IO;
using Jq.ConfigGen;
using map;
using Mox.Network;
using response;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Net;

/// <summary>What a server that is not ours might send.</summary>
public sealed class StrangePeerTests
{
    [Fact]
    public void After_messages_that_name_nobody_or_another_hero_a_sound_login_brings_a_working_one()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        var id = Data.myId;
        var empty = new SocketConnectEventArgs { bytesData = new byte[8] };
        new ClientRequestImpl().OnReceiveCmdLoginGame(empty);
        Data.pushDelegate.OnReceiveSceneInfo(empty);
        Assert.Equal((2, id), (game.TakeFaults().Length, Data.myId));

        Push(Data.pushDelegate.OnReceiveSceneInfo, new S2C_sceneInfo { actorId = 77 });
        game.Until("the other hero", () => Data.myPlayerUnit is { Pid: 77, CanUseRes: true });
        game.LogInAgain();
        Assert.True(Data.myPlayerUnit is { IsDestroy: false, CanUseRes: true, PlayerObj.Object.ActiveInHierarchy: true } me && me.Pid == id);
    }

    [Fact]
    public void Where_the_server_answers_no_ping_buttons_wait_for_none_and_silence_cuts_no_line()
    {
        const int Berries = 1701;
        using var game = new PlayedGame();
        game.Prepare($$"""{ "Hero": { "hunger": 10 }, "Saved": { "Bag": { "Items": "{{Berries}},9" } } }""");
        game.WalkIn();
        game.Server.IsPlain = true;
        game.LogInAgain();
        for (var i = 0; i < 2; i++)
        {
            game.Click("AtHand/Eat");
            game.Play(2);
        }
        Assert.Equal(7, game.Ask((world, me) => world.Get<Bags>().Count(me, Berries)));

        var line = Data.tcpClient.End;
        game.Line.Stall(12);
        game.Play(14);
        Assert.Same(line, Data.tcpClient.End);
    }

    [Fact]
    public void A_place_that_is_no_number_is_the_entrance()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        Push(Data.pushDelegate.OnReceiveSceneInfo, new S2C_sceneInfo { actorId = (long)Data.myId, x = 5, angle = float.NaN });
        game.UntilFault("no number");
        var entrance = SceneConfig.GetConfig(RaidConfig.GetConfig(RaidConfig.Home)!.SceneId)!.EnterPos;
        Assert.Equal((entrance[0], entrance[1], 0), Data.myPlayerSceneInfo is { } place ? (place.x, place.y, place.angle) : default);
    }

    [Theory]
    [InlineData("", "0A00", 2_000_000, false)]
    [InlineData("", "0B0C", 100_000, false)]
    [InlineData("0AC09A0C", "2A00", 100_000, false)]
    [InlineData("", "0A020801", 5000, true)]
    public void A_message_of_countless_records_is_refused_before_they_are_made(string start, string record, int times, bool isSound)
    {
        var body = DataHelper.Compress(Convert.FromHexString(start + string.Concat(Enumerable.Repeat(record, times))));
        SyncWorldInfo? Read() => DataHelper.BytesToObject<SyncWorldInfo>(body, 0, body.Length);
        if (isSound) Assert.Equal(times, Read()!.timingRaid.Count);
        else Assert.Contains("records", Assert.Throws<InvalidDataException>(Read).Message);
    }
}
