using System.Threading.Tasks;
using Mox.Network;
using Mox.SSList;

namespace Nerrin.Client.Tests.Net;

public sealed class HandOverTests : IDisposable
{
    readonly NetworkManager network = new SceneObject("NetworkManager").AddComponent<NetworkManager>();

    public HandOverTests()
    {
        SocketEventManage.connectEventPool.ClearAllBusy();
        GameLoop.RunFrame(0.02f);
    }

    public void Dispose()
    {
        GameLoop.Reset();
        Singletons.Reset();
    }

    [Fact]
    public void A_burst_is_handled_in_order_in_one_frame_and_a_fault_loses_only_its_own_message()
    {
        var seen = new List<int>();
        for (var id = 1; id <= 50; id++)
        {
            var own = id;
            network.m_msgHandlers[id] = _ => seen.Add(own == 7 ? throw new InvalidOperationException("a bad day") : own);
            Arrive(NetSocketTypes.SOCKET_CMD, id);
        }
        Arrive(NetSocketTypes.SOCKET_CLOSE, 0);
        Assert.Empty(seen);
        GameLoop.RunFrame(0.02f);
        Assert.Equal(Enumerable.Range(1, 50).Except([7]), seen);
        Assert.Equal(0, SocketEventManage.connectEventPool.m_currentBusyCount);
    }

    [Fact]
    public async Task No_message_is_lost_or_mixed_up_while_two_threads_reuse_records()
    {
        const int Messages = 200_000;
        var (next, wrong) = (0, 0);
        network.m_msgHandlers[1] = e => wrong += e.bytesSize == next++ && e.bytesData != null ? 0 : 1;
        var socket = Task.Run(() =>
        {
            for (var i = 0; i < Messages; i++) Arrive(NetSocketTypes.SOCKET_CMD, 1, size: i);
        }, TestContext.Current.CancellationToken);
        while (!socket.IsCompleted) network.FrameStep();
        network.FrameStep();
        Assert.Equal((Messages, 0), (next, wrong));
        await socket;
    }

    void Arrive(NetSocketTypes what, int command, int size = 0) =>
        NetworkUtils.SocketConnect(this, SocketEventManage.GetNewEventArgs("Success", what, command, null, [], size, 0));

    [Fact]
    public void Every_push_that_a_server_sends_has_a_handler()
    {
        string[] unused = ["USER_STOREHOUSE_INFO", "MAIL_INFO", "BUFF_SINGLE_INFO", "USER_STATE_SINGLE_INFO", "VIP_INFO_PUSH", "SYNC_SCENE_ROOM_STATE", "CMD_AND_SERVER_PUSH_MAX"];
        var unhandled = Enum.GetValues<ServerPushId>().Where(push => !network.m_msgHandlers.ContainsKey((int)push)).Select(push => $"{push}");
        Assert.Empty(unhandled.Except(unused));
    }

    [Fact]
    public void A_pool_can_be_emptied_while_it_is_being_read()
    {
        var pool = new SList<object>();
        var first = pool.Pop()!;
        for (var i = 0; i < 24; i++) pool.Pop();
        pool.Push(first);
        pool.Push(first);
        Assert.Equal(24, pool.m_currentBusyCount);
        var walk = pool.GetBusyListSeek();
        var count = 0;
        while (walk.GetNextElement() is { } element)
        {
            pool.Push(element);
            count++;
        }
        Assert.Equal((24, 0), (count, pool.m_currentBusyCount));

        var small = new SList<object>();
        small.InitPool(2, false);
        Assert.NotNull(small.Pop());
        Assert.NotNull(small.PopTail());
        Assert.Null(small.Pop());
    }
}
