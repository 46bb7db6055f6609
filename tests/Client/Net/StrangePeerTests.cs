extern alias server;
using System.IO;
using System.Text;
using Jq.ConfigGen;
using map;
using Mox;
using Mox.Network;
using response;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Net;

/// <summary>What somebody else's server might send.</summary>
public sealed class StrangePeerTests
{
    [Fact]
    public void After_messages_that_name_nobody_or_another_hero_a_new_login_brings_back_a_working_one()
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

    /// <summary>Some servers send messages of their own to keep the connection alive. They look like the answers to pings.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("ping")]
    public void On_a_server_without_pings_buttons_wait_for_none_and_silence_cuts_no_connection(string? keepAlive)
    {
        const int Berries = 1701;
        using var game = new PlayedGame();
        game.Prepare($$"""{ "Hero": { "hunger": 10 }, "Saved": { "Bag": { "Items": "{{Berries}},9" } } }""");
        game.Server.IsPlain = true;
        if (keepAlive != null) MoxMain.Instance.Frame.Add("keep-alive", () => TCPCmdHandler.ProcessServerCmd(Data.tcpClient, 0, Encoding.UTF8.GetBytes(keepAlive), keepAlive.Length, 0));
        game.WalkIn();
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
    public void A_64_bit_player_ID_reaches_the_login_screen_whole()
    {
        const long Number = 9_000_000_000_000_000_123;
        using var game = new PlayedGame();
        Change<LoginResponse>(ClientRequestId.CMD_LOGIN_ON, account => account.gameUid = Number);
        Change<S2C_sceneInfo>(ServerPushId.ENTER_SCENE, scene => scene.actorId = Number);
        Change<S2C_actorEnterScene>(ServerPushId.ENTER_SCENE_ACTOR_LIST, scene => scene.units.Find(unit => unit.actorId == 1)?.actorId = Number);
        game.WalkIn();
        Assert.Equal((ulong)Number, Data.myPlayerUnit!.Pid);
        game.WalkTo(() => new Vector3(-4, 0, 0), 1);
        game.Restart();
        Assert.Equal($"{Number}", game.Find("Login/Card/Number").GetComponent<InputField>()!.Value);
        game.Click("Login/Card/Enter");
        game.Until("the log-in", () => game.ServerLog.Any(line => line.EndsWith(" connected", StringComparison.Ordinal)));
        Assert.Equal(Number, Data.LoginUid);
        game.UntilFault("There's no such player");

        static void Change<T>(Enum command, Action<T> change) where T : class
        {
            var handlers = NetworkManager.Instance!.m_msgHandlers;
            var usual = handlers[Convert.ToInt32(command)];
            handlers[Convert.ToInt32(command)] = e =>
            {
                var message = DataHelper.BytesToObject<T>(e)!;
                change(message);
                Push(body => usual(body), message);
            };
        }
    }

    [Fact]
    public void However_many_of_an_item_the_server_reports_the_bag_holds_them_in_few_stacks()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        Push(Data.pushDelegate.OnReceiveBagUpdateInfo, new UserItemsResp { items = $"1001,{int.MaxValue - 9999};1002,9999" });
        var bag = Mox.Game.PlayerItemManager.Instance.PackItems;
        Assert.Equal((1001, int.MaxValue), (bag.Count, bag.Sum(stack => stack.m_ItemCount)));
    }

    [Fact]
    public void A_name_of_millions_of_letters_is_cut_before_anybody_draws_or_keeps_it()
    {
        const int Most = 30_000;
        string Read(string name)
        {
            var body = DataHelper.ObjectToBytes(new S2C_actorEnterScene { units = { new() { mainHero = new() { name = name } } } }, out _);
            return DataHelper.BytesToObject<S2C_actorEnterScene>(new SocketConnectEventArgs { bytesData = body, bytesSize = body.Length })!.units[0].mainHero!.name;
        }
        var fitting = new string('W', Most);
        Assert.Equal(fitting, Read(fitting));
        Assert.Equal(fitting, Read(new string('W', 3_900_000)));
        // No half emoji is left.
        Assert.Equal(fitting[1..], Read(fitting[1..] + "😀"));
    }

    [Fact]
    public void A_position_that_is_not_a_number_becomes_the_entrance()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        Push(Data.pushDelegate.OnReceiveSceneInfo, new S2C_sceneInfo { actorId = (long)Data.myId, x = 5, angle = float.NaN });
        game.UntilFault("a position or an angle");
        var entrance = SceneConfig.GetConfig(RaidConfig.GetConfig(RaidConfig.Home)!.SceneId)!.EnterPos;
        Assert.Equal((entrance[0], entrance[1], 0), Data.myPlayerSceneInfo is { } place ? (place.x, place.y, place.angle) : default);
    }

    [Theory]
    [InlineData("", "0A00", 2_000_000, false)]
    [InlineData("", "0B0C", 100_000, false)]
    [InlineData("0AC09A0C", "2A00", 100_000, false)]
    [InlineData("", "0A020801", 5000, true)]
    public void A_message_of_countless_records_is_refused_before_they_are_created(string start, string record, int times, bool isSound)
    {
        var body = DataHelper.Compress(Convert.FromHexString(start + string.Concat(Enumerable.Repeat(record, times))));
        SyncWorldInfo? Read() => DataHelper.BytesToObject<SyncWorldInfo>(body, 0, body.Length);
        if (isSound) Assert.Equal(times, Read()!.timingRaid.Count);
        else Assert.Contains("records", Assert.Throws<InvalidDataException>(Read).Message);
    }
}
