namespace Mox;

/// <summary>Takes the server's place in a raid that the client runs alone. Nothing starts such a raid at present.</summary>
public sealed class LocalServer : Singleton<LocalServer>
{
    ulong raidInstanceId;
    public bool IsRunning { get; private set; }
    public bool IsLeaving { get; private set; }

    public void Awake(RaidConfig raidConfig, ulong instanceId)
    {
        raidInstanceId = instanceId;
        IsRunning = true;
        Data.LastRaidId = Data.CurrentRaidId;
        Data.CurrentRaidId = raidConfig.Id;
        if (Data.myPlayerUnit is not { } me) return;
        me.ClientData.position = raidConfig.BirthPoint;
        me.ClientData.rotateY = BaseUnitUtils.GetAngleYByDirection(Vector3.UnitY);
    }

    public void ReconnectStart() => IsRunning = true;
    public void Start() { }
    public void OneLoop(float time) { }
    public void EndStop() => IsRunning = IsLeaving = false;

    public void Stop()
    {
        IsRunning = false;
        IsLeaving = true;
    }

    public void RaidPass(object? summary)
    {
        if (!Data.CheckNetwork) return;
        Data.CheckNetwork = false;
        LogUtils.Debug("Server Disconnect!!!!");
        GuiUtils.ShowReconnectMessage();
    }
}
