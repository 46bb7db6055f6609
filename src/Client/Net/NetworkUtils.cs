using System.Buffers.Binary;

namespace Mox.Utils;

/// <summary>Hands the events of the connection, which come on any thread, over to the main thread.</summary>
public static class NetworkUtils
{
    /// <summary>Queues an event of the connection for the main thread.</summary>
    public static void SocketConnect(object sender, SocketConnectEventArgs e) => GameSocketCommand(sender, e);

    public static void GameSocketCommand(object sender, SocketConnectEventArgs e)
    {
        if (NetworkManager.Instance is not { } manager)
        {
            SocketEventManage.Remove(e);
            return;
        }
        lock (manager.m_waitMessageList) manager.m_waitMessageList.Add(() =>
        {
            // The player has logged out since the event was queued.
            if (sender is TCPClient { SocketConnect: null }) SocketEventManage.Remove(e);
            else Handle(manager, e);
        });
    }

    public static short ShortHostToNetworkOrder(short value) => BinaryPrimitives.ReverseEndianness(value);

    public static int HostToNetworkOrder(int value) => BinaryPrimitives.ReverseEndianness(value);

    /// <summary>Turns a unit that the server has sent into the record that the scene uses. Values that only some kinds of units have are left out.</summary>
    public static RaidBattleUnit generateBattleUnitData(map.ProtoSceneUnit singleUnit) => new()
    {
        Id = (ulong)singleUnit.actorId,
        Type = (EntityType)singleUnit.type,
        Position = new Vector3(singleUnit.x, 0, singleUnit.z),
        // This angle is in radians, unlike most that the server sends.
        MovementDir = new Vector3(MathF.Sin(singleUnit.angle), 0, MathF.Cos(singleUnit.angle)),
        Hp = singleUnit.hp,
        VehicleRelatedId = (ulong)singleUnit.vehicleRelatedId,
        ConfigId = (uint)singleUnit.configId,
        MasterUnitId = (ulong)singleUnit.masterUnitId,
        EndTrapTime = singleUnit.endTrapTime,
    };

    /// <summary>Shows a message box whose only button ends the game.</summary>
    internal static void ShowLastMessage(string titleId, string textId, string blank) =>
        new MessageBox(titleId, textId) { Event = EventConstants.BC_GAME_QUIT, Filler = blank }.Show();

    /// <summary>
    /// For scripts: runs an action that the player started without its button, by a double click or a drag. The button still waits for the server's
    /// answer.
    /// </summary>
    public static void DoFor(Button button, Action deed) => NetworkManager.Instance?.Ask(button, deed);

    static void Handle(NetworkManager manager, SocketConnectEventArgs e)
    {
        try
        {
            switch ((NetSocketTypes)e.NetSocketType)
            {
                case NetSocketTypes.SOCKET_CMD: manager.ProcessSocketMessage(e); break;
                case NetSocketTypes.SOCKET_CONN: OnConnected(e); break;
                // These events need no handling: the root component checks in every frame whether the connection is lost.
                case NetSocketTypes.SOCKET_SEND or NetSocketTypes.SOCKET_RECV or NetSocketTypes.SOCKET_CLOSE: break;
                default: throw new InvalidOperationException($"{e.NetSocketType} isn't a kind of socket event");
            }
        }
        finally
        {
            SocketEventManage.Remove(e);
        }
    }

    static void OnConnected(SocketConnectEventArgs e)
    {
        Data.CheckNetwork = true;
        LogUtils.Debug($"SOCKET_CONN.Error:{e.Error}");
        NetworkManager.Instance?.BeginConnection();
        if (e.Error != SocketConnectEventArgs.Success) return;
        LogUtils.Debug($"login uid:{Data.LoginUid}");
        Data.SendData(new request.LoginReq
        {
            uid = Data.LoginUid, isTyped = Data.IsUidTyped, appVersion = Data.appVersion, deviceId = Data.deviceId, phoneMode = Data.phoneMode,
            phoneVersion = Data.phoneVersion, phoneWidth = Data.phoneWidth, phoneHeight = Data.phoneHeight, lang = Data.country,
            packageName = Data.packageName, pf = Data.Platform,
        }, ClientRequestId.CMD_LOGIN_ON);
    }
}
