using System.Buffers.Binary;
using Mox.Manager;
using Mox.Network;

namespace Mox.Utils;

/// <summary>Where the connection's threads end and the main thread takes over.</summary>
public static class NetworkUtils
{
    /// <summary>The connection's sink. Called on any thread, so all it does is queue.</summary>
    public static void SocketConnect(object sender, SocketConnectEventArgs e) => GameSocketCommand(sender, e);

    public static void GameSocketCommand(object sender, SocketConnectEventArgs e)
    {
        if (NetworkManager.Instance is not { } manager)
        {
            SocketEventManage.Remove(e);
            return;
        }
        lock (manager.m_waitMessageList) manager.m_waitMessageList.Add(() => Handle(manager, e));
    }

    public static short ShortHostToNetworkOrder(short value) => BinaryPrimitives.ReverseEndianness(value);

    public static int HostToNetworkOrder(int value) => BinaryPrimitives.ReverseEndianness(value);

    /// <summary>The unit as the scene knows it; what depends on its kind is still to come.</summary>
    public static RaidBattleUnit generateBattleUnitData(map.ProtoSceneUnit singleUnit) => new()
    {
        Id = (ulong)singleUnit.actorId,
        Type = (EntityType)singleUnit.type,
        Position = new Vector3(singleUnit.x, 0, singleUnit.z),
        // The one angle in radians.
        MovementDir = new Vector3(MathF.Sin(singleUnit.angle), 0, MathF.Cos(singleUnit.angle)),
        Hp = singleUnit.hp,
        VehicleRelatedId = (ulong)singleUnit.vehicleRelatedId,
        ConfigId = (uint)singleUnit.configId,
        MasterUnitId = (ulong)singleUnit.masterUnitId,
        EndTrapTime = singleUnit.endTrapTime,
    };

    /// <summary>What the message panel takes: here a title, a text, and a button that ends the game.</summary>
    internal static object?[] QuitMessage(string titleId, string textId, string buttons)
    {
        var message = new object?[15];
        (message[1], message[2], message[3], message[4]) = (titleId, true, textId, (int)EventConstants.BC_GAME_QUIT);
        (message[6], message[7], message[8]) = (false, buttons, buttons);
        return message;
    }

    static void Handle(NetworkManager manager, SocketConnectEventArgs e)
    {
        try
        {
            switch ((NetSocketTypes)e.NetSocketType)
            {
                case NetSocketTypes.SOCKET_CMD: manager.ProcessSocketMessage(e); break;
                case NetSocketTypes.SOCKET_CONN: OnConnected(e); break;
                // A lost connection is noticed by the root component, which looks at it every frame.
                case NetSocketTypes.SOCKET_SEND or NetSocketTypes.SOCKET_RECV or NetSocketTypes.SOCKET_CLOSE: break;
                default: throw new InvalidOperationException("错误的Socket操作类型");
            }
        }
        finally
        {
            SocketEventManage.Remove(e);
        }
    }

    static void OnConnected(SocketConnectEventArgs e)
    {
        var game = GameDataMgr.Instance;
        game.CheckNetwork = true;
        LogUtils.Debug($"SOCKET_CONN.Error:{e.Error}");
        if (e.Error != "Success") return;
        LogUtils.Debug($"login uid:{game.LoginUid}");
        game.SendData(new request.LoginReq
        {
            uid = game.LoginUid, appVersion = game.appVersion, deviceId = game.deviceId, phoneMode = game.phoneMode,
            phoneVersion = game.phoneVersion, phoneWidth = game.phoneWidth, phoneHeight = game.phoneHeight, lang = game.country,
            packageName = game.packageName, pf = game.Platform,
        }, ClientRequestId.CMD_LOGIN_ON);
    }
}
