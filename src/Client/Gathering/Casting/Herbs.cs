namespace Mox.Manager;

/// <summary>Puts the herbs that the server lets grow into the scene, and asks the server for the herb on which the hero has worked.</summary>
public sealed class Herbs : Singleton<Herbs>
{
    readonly HashSet<ulong> fromServer = [];

    public Herbs() => SingManager.Instance.Completed += Ask;

    public void Plant(ResourceList herbs)
    {
        foreach (var old in fromServer) Data.playerUnits.RemoveNpc(old);
        fromServer.Clear();
        foreach (var herb in herbs.list)
        {
            var npc = new SceneNpcInfo { Id = (ulong)herb.globalId, NpcId = (uint)herb.configId, Position = new(herb.x, 0, herb.z), RotateY = herb.rotation };
            if (fromServer.Add(npc.Id)) Data.playerUnits.CreateNpc(npc);
        }
    }

    void Ask(SingManager.SingEntry done)
    {
        if (!fromServer.Contains(done.targetNpc.Pid)) return;
        Data.SyncUnitsPosBeforeSwitch();
        Data.SendData(new IntInfo { value = (int)done.targetNpc.Pid }, ClientRequestId.SCENE_PICK_HERB);
    }

    public void Picked(IntInfo herb) => (GameMgr.Instance.NpcMgr.FindMgr[(ulong)herb.value] as GatherNpc)?.OnDead();
}
