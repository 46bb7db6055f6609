namespace Mox.Manager;

/// <summary>Puts the server's herbs into the scene, and asks the server for a herb when the hero has picked it.</summary>
public sealed class Herbs : Singleton<Herbs>
{
    /// <summary>What each of the herbs yields, such as "1801,1".</summary>
    readonly Dictionary<ulong, string> fromServer = [];

    public Herbs()
    {
        SingManager.Instance.Completed += Ask;
        PlaceChange.Clears(fromServer.Clear);
    }

    public void Plant(ResourceList herbs)
    {
        foreach (var herb in herbs.list)
        {
            var npc = new SceneNpcInfo { Id = (ulong)herb.globalId, NpcId = (uint)herb.configId, Position = new(herb.x, 0, herb.z), RotateY = herb.rotation };
            if (fromServer.TryAdd(npc.Id, herb.itemStr)) Data.playerUnits.CreateNpc(npc);
        }
    }

    /// <summary>Whether the bag has room for what the hero would get. The player is told before the work, not afterwards.</summary>
    internal bool Fits(BaseNpc herb) => PlayerItemManager.Instance.CheckWeight(fromServer.GetValueOrDefault(herb.Pid));

    void Ask(SingManager.SingEntry done)
    {
        if (!fromServer.ContainsKey(done.targetNpc.Pid)) return;
        Data.SyncUnitsPosBeforeSwitch();
        Data.SendData(new IntInfo { value = (int)done.targetNpc.Pid }, ClientRequestId.SCENE_PICK_HERB);
    }

    public void Picked(IntInfo herb) => (GameMgr.Instance.NpcMgr.FindMgr[(ulong)herb.value] as GatherNpc)?.OnDead();
}
