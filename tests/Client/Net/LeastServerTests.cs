using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Threading;
using common;
using Jq.Game;
using map;
using Mox;
using Mox.Engine;
using Mox.Network;
using response;

namespace Nerrin.Client.Tests.Net;

/// <summary>What another server has to send, according to src/Protocol/README.md, is enough.</summary>
public sealed class LeastServerTests : IDisposable
{
    const int Uid = 7, Added = 1;

    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly string folder = Directory.CreateTempSubdirectory("nerrin").FullName;
    readonly List<string> faults = [];

    public LeastServerTests()
    {
        listener.Start();
        Log.Written += Note;
        new Thread(Serve) { IsBackground = true }.Start();
    }

    public void Dispose()
    {
        Boot.TakeDown();
        listener.Dispose();
        Log.Written -= Note;
        Directory.Delete(folder, recursive: true);
    }

    void Note(LogLevel level, string text, Exception? e)
    {
        if (level == LogLevel.Error) faults.Add($"{text} {e?.Message}");
    }

    void Serve()
    {
        try
        {
            using var stream = listener.AcceptTcpClient().GetStream();
            var head = new byte[FrameHeader.RequestLength];
            while (true)
            {
                stream.ReadExactly(head);
                var header = FrameHeader.ReadRequest(head);
                stream.ReadExactly(new byte[header.BodyLength]);
                Answer((ClientRequestId)header.Command, stream);
            }
        }
        catch (Exception e) when (e is IOException or SocketException) { }
    }

    static void Answer(ClientRequestId request, Stream stream)
    {
        var hero = new UserHero { heroId = 1, level = 1, hp = 100, hunger = 100, thirst = 100 };
        switch (request)
        {
            case ClientRequestId.CMD_LOGIN_ON:
                Send(stream, request, new LoginResponse { gameUid = Uid, profile = new() { mainHeroId = 1 }, userHeroList = { hero } });
                Send(stream, ServerPushId.ENTER_SCENE, new S2C_sceneInfo { actorId = Uid });
                break;
            case ClientRequestId.SCENE_READY:
                Send(stream, ServerPushId.SCENE_RES, new ResourceList { state = Added });
                Send(stream, ServerPushId.SYNC_SCENE_GRASS, new GrassList { state = Added });
                Send(stream, ServerPushId.SYNC_SCENE_FURNITURE_AND_BUILDING, new FurnitureAndBuildingList());
                break;
        }
    }

    static void Send<T>(Stream stream, Enum command, T record)
    {
        var body = DataHelper.ObjectToBytes(record, out _);
        var frame = new byte[FrameHeader.ReplyLength + body.Length];
        new FrameHeader((short)Convert.ToInt32(command), body.Length).WriteReply(frame);
        body.CopyTo(frame, FrameHeader.ReplyLength);
        stream.Write(frame);
    }

    [Fact]
    public void The_hero_stands_at_home_and_walks()
    {
        Boot.TakeDown();
        Clock.DriveByFrames();
        Boot.Prepare(folder, PlayedGame.Shipped);
        MoxMain.GivenServer = new("127.0.0.1", ((IPEndPoint)listener.LocalEndpoint).Port, "");
        Boot.OpenFirstScene();
        Until(() => NetworkManager.Instance != null);
        var data = GameDataMgr.Instance;
        data.InitLoginUid();
        data.SetClientConnect();
        data.Login(true, false);
        Until(() => data.myPlayerUnit is { CanUseRes: true } && Scenes.Find("Loading") == null);
        for (var i = 0; i < 100; i++) GameLoop.RunFrame(0.02f);
        var from = data.myPlayerUnit!.LocalPosition;
        Keys.Feed(Key.S, true);
        Until(() => Vector3.Distance(from, data.myPlayerUnit.LocalPosition) > 2);
        Keys.Feed(Key.S, false);
        Assert.Empty(faults);
    }

    void Until(Func<bool> condition)
    {
        for (var frames = 0; !condition(); frames++)
        {
            if (frames == 2000) Assert.Fail($"waited in vain; faults: {string.Join("; ", faults)}");
            GameLoop.RunFrame(0.02f);
            Thread.Sleep(1);
        }
    }
}
