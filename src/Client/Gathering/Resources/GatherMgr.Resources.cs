namespace Mox.Manager;

/// <summary>The kinds of resources, by the column "Type" of their rows.</summary>
static class ResourceKind
{
    /// <summary>Resources that are picked by hand, worked on with a tool, and set on fire.</summary>
    public const int Picked = GatherMgr.GATHER_RES_TYPE_1, Worked = GatherMgr.GATHER_RES_TYPE_2, Burnt = GatherMgr.GATHER_RES_TYPE_5;
    public const int Box = GatherMgr.GATHER_RES_TYPE_3;
    /// <summary>A sign, which can only be looked at.</summary>
    public const int Sign = GatherMgr.GATHER_RES_TYPE_4;
}

// The scene's resources, which the server adds, changes and removes.
partial class GatherMgr
{
    /// <summary>The kinds of resources by number; <see cref="ResourceKind"/> has plain names for them.</summary>
    public const int GATHER_RES_TYPE_1 = 1, GATHER_RES_TYPE_2 = 2, GATHER_RES_TYPE_3 = 3, GATHER_RES_TYPE_4 = 4, GATHER_RES_TYPE_5 = 5;
    /// <summary>The id of the only resource that the client places by itself; the server's resources have higher ids.</summary>
    internal const int PickBodyId = 1;
    const int PickBodyConfigId = 10900261;
    const int Added = 1, Removed = 2, Changed = 3;
    const string GainText = "1000169";

    /// <summary>The kind of the last resource that the hero gathered, or of the last box that he looked into. The guide sets it to 0 once it has counted it.</summary>
    public int CurrentGatherConfigId;
    /// <summary>The resource that the hero's last blow hit, until the server reports the result; otherwise 0.</summary>
    int struck;
    public GatherRes? homePickBodyGather;

    readonly Dictionary<int, GatherRes> _resDic = [];
    int _resTotalCount, _loadedResCount;

    public Dictionary<int, GatherRes>.ValueCollection ResDicValues => _resDic.Values;
    public GatherRes? GetGatherResByGlobalId(int globalId) => _resDic.GetValueOrDefault(globalId);
    public List<PackItem>? GetGatherItems(int gatherId) => GetGatherResByGlobalId(gatherId)?.resource.GetItems();
    public int GetGatherItemId(int gatherId) => GetGatherResByGlobalId(gatherId)?.resource.configId ?? 0;

    public void ParseServerData(ResourceList resList)
    {
        if (resList.state == Added) Add(resList.list);
        else if (resList.state == Removed) resList.list.ForEach(Remove);
        else if (resList.state == Changed) resList.list.ForEach(Change);
        LookAround();
    }

    void Add(List<Resource> records)
    {
        List<GatherRes> added = [];
        foreach (var record in records)
        {
            var res = new GatherRes(record);
            if (_resDic.TryAdd(record.globalId, res)) added.Add(res);
            else LogUtils.Error("GatherMgr ParseServerData add but is already in _resMap, globalId =", record.globalId);
        }
        // The resources are counted and listed before their models load, since a cached model loads at once.
        _resTotalCount = added.Count(res => res.resource.globalId > PickBodyId);
        foreach (var res in added)
        {
            if (res.resource.hp > 0) RemoveRemainsUnder(res.resource);
            res.AddCountDownHud();
            CollisionManager.Instance.AddStaticElement((uint)res.resource.globalId, res);
            res.LoadModel();
        }
        CheckLoadCompleted();
        AddHomePickBodyGather();
    }

    /// <summary>Removes the remains of an old resource when a new one has grown in its place. The server sends no message for that.</summary>
    void RemoveRemainsUnder(Resource grown)
    {
        var remains = _resDic.Values.FirstOrDefault(old =>
            old.resource is { hp: < 1 } dead && (dead.configId, dead.x, dead.z) == (grown.configId, grown.x, grown.z) && !old.CanOpt());
        if (remains != null) RemoveFromMap(remains.resource.globalId);
    }

    void Change(Resource record)
    {
        if (GetGatherResByGlobalId(record.globalId) is { } res)
        {
            res.Update(record);
            if (res.resource.hp < 1) res.OnDeadHandler();
            if (res.IsOpen && CurrentGatherId == record.globalId) ShowIcon(res.Icon);
            NoteSwing(res);
        }
        else LogUtils.Error("GatherMgr ParseServerData update but is not exist in _resMap, globalId =", record.globalId);
        PlayerItemManager.Instance.AddNewCD(record.userItemId);
    }

    void Remove(Resource record)
    {
        if (GetGatherResByGlobalId(record.globalId) is not { } res)
        {
            LogUtils.Error("GatherMgr ParseServerData remove but is not exist in _resMap, globalId =", record.globalId);
            return;
        }
        res.resource.hp = 0;
        if (res.IsBox)
        {
            EventConstants.BC_MESSAGE_BOX_CLOSE.Send(record.globalId);
            RemoveFromMap(record.globalId);
        }
        else res.OnDeadHandler();
        NoteSwing(res);
        Controller.GuideController.Instance.UpdateAndCheckState();
    }

    /// <summary>A blow counts only when the server reports the resource again: the hero may have left too early, or somebody else may have struck.</summary>
    void NoteSwing(GatherRes res)
    {
        if (res.IsBox || res.resource.globalId != struck) return;
        struck = 0;
        NoteGathered(res);
    }

    internal void NoteGathered(GatherRes res)
    {
        CurrentGatherConfigId = res.resource.configId;
        Controller.GuideController.Instance.UpdateAndCheckState();
    }

    public void RemoveFromMap(int globalId)
    {
        GetGatherResByGlobalId(globalId)?.RemoveFromMap();
        _resDic.Remove(globalId);
    }

    public void RemoveFromMap()
    {
        var all = _resDic.Values.ToArray();
        // The list is cleared first, or a model that stops loading would count as loaded for the next scene.
        _resDic.Clear();
        foreach (var res in all) res.RemoveFromMap();
        RemoveHomePickBodyGather();
        CurrentOptFurnitureId = CurrentGatherId = strokeAt = struck = MyType3GatherResGlobalId = 0;
        ClearGatherLock();
        _resGridDiC.Clear();
    }

    public void LoadComplete(int resGlobalId)
    {
        _loadedResCount++;
        CheckLoadCompleted();
    }

    void CheckLoadCompleted()
    {
        if (_loadedResCount < _resTotalCount) return;
        MoxMain.Instance.gatherResLoadCompleted = true;
        MoxMain.AddProgress(MoxMain.ShareOfAKind);
        LookAround();
    }

    /// <summary>While the hero's corpse waits elsewhere, a sign for it stands at the border of his home.</summary>
    void AddHomePickBodyGather()
    {
        if (!IsAtHome || PickBodyMgr.Instance.GetPickBodyDataCount() < 1) RemoveHomePickBodyGather();
        else if (homePickBodyGather == null)
        {
            var at = Field.AnyPointOfBorder(GetFieldEdgeHalf());
            homePickBodyGather = new GatherRes(new Resource { configId = PickBodyConfigId, globalId = PickBodyId, x = at.X, z = at.Z });
            homePickBodyGather.LoadModel();
        }
    }

    public void RemoveHomePickBodyGather()
    {
        homePickBodyGather?.RemoveFromMap();
        homePickBodyGather = null;
    }

    public void HandleGatherDropItems(UserItems dropItems) => dropItems.items.ForEach(ShowGain);

    /// <summary>Shows what the hero got, such as "+3 Wood".</summary>
    internal static void ShowGain(ItemSpec gain)
    {
        if (ItemConfig.GetConfig((uint)gain.itemId) is not { } item) return;
        GuiUtils.ShowFixedBubbleMsg(LanguageString.GetLang(GainText, [gain.itemCount, LanguageString.GetLang(item.Name)]), false);
    }

    public void HandleHeroExpChanged(HeroExpChangeList expChangeList)
    {
        if ((ulong)expChangeList.uid != Data.myId) LogUtils.Debug("[GatherMgr] uid is not myID : " + expChangeList.uid);
        else foreach (var change in expChangeList.changeList) EventConstants.PLAYER_EXP_CHANGE.Send(change.addExp);
    }
}
