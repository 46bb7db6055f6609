namespace Mox.Network;

// Shows what guests do at the player's home. All other units there are moved by this client, so guests have messages of their own.
partial class ServerPushImpl
{
    static PlayerUnit? Guest(long id) => Registered(id) is PlayerUnit { IsLedByServer: true } guest ? guest : null;

    public void OnGuestMove(SocketConnectEventArgs e) =>
        e.Use<S2C_moveAction>(move => Guest(move.actorId)?.UpdateMoveData(move.onMove, move.x, move.y, move.angle));

    public void OnGuestState(SocketConnectEventArgs e) => e.Use<StateSet>(change => Change(Guest(change.actorId), change));

    public void OnGuestUseSkill(SocketConnectEventArgs e) => e.Use<S2C_syncUseTargetSkill>(cast =>
    {
        if (Guest(cast.sourceId) is not { } guest) return;
        guest.lockTargetId = (ulong)cast.targetId;
        var (angles, at) = (new Vector3(0, float.RadiansToDegrees(cast.angle), 0), new Vector3(cast.x, cast.y, cast.z));
        FightManager.DoActionState(guest.Pid, (uint)cast.skillId, angles, at, cast.targetId != 0, 0, false);
    });
}
