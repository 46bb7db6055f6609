namespace Mox.Gather;

/// <summary>Something that can be gathered: a bush, a tree, a box, a corpse. It shows what the server's record says.</summary>
public sealed partial class GatherRes
{
    /// <summary>The box that the tutorial begins with.</summary>
    internal const int FirstBoxConfigId = 10900001;
    const int Opened = -1;
    /// <summary>What happens to a resource when it is used up, by the column "GatheredState".</summary>
    const uint GoesAway = 1, StaysChanged = 2;
    /// <summary>The diameter in metres of the model for the ring under a chosen resource.</summary>
    const float RingSize = 2;
    const float BurningTime = 1;
    const float SpotSize = 0.1f;
    const string FallingClip = "fall";
    internal static readonly string RingPath = string.Format(BundleConsts.EFFECT_BUNDLE_PATH_FORMATTER, "Common", "Prb_xuanzhongkuang_2m_1");

    public Resource resource;
    /// <summary>The resource's model; null until it has loaded, and after it has gone.</summary>
    public Transform? _objTransform;
    /// <summary>For scripts of other worlds.</summary>
    public bool hasGather;

    readonly ModelMark _canOptEffect;
    Coroutine? loading;
    internal int meshIndex = -1;
    /// <summary>Whether the player's hero has looked into the box.</summary>
    bool isSearched;

    public GatherRes(Resource res)
    {
        resource = res;
        _canOptEffect = new ModelMark(RingPath, "_canOptEffect", () => _objTransform.OrNull(),
            ring => ring.LocalScale = new Vector3(resource.opCircleDiameter / RingSize, 1, resource.opCircleDiameter / RingSize));
    }

    static GatherMgr Manager => GatherMgr.Instance;

    int Id => resource.globalId;
    /// <summary>Whether the resource comes from the server. The only one that the client creates itself has a number that furniture may also have.</summary>
    bool IsServers => Id > GatherMgr.PickBodyId;
    internal bool IsBox => resource.type == ResourceKind.Box;
    /// <summary>Whether these are the things that the player's hero left where he died.</summary>
    internal bool HoldsLostThings => resource.configId == GatherConfig.Corpse && (ulong)resource.uid == Data.myId;
    internal bool IsOpen => IsBox && resource.hp == Opened;
    /// <summary>What the Use button shows. A strongbox that is open no longer shows its padlock.</summary>
    internal string Icon => (IsOpen && resource.Row is { CDIcon: { Length: > 0 } open } ? open : resource.Row?.GatherIcon) ?? "";

    public bool CanOpt() => (resource.hp > 0 || IsBox) && resource.type != ResourceKind.Sign;

    /// <summary>Whether it is used up for now but will be back, like the water in the well.</summary>
    internal bool GrowsAgain => !CanOpt() && _objTransform.Alive() && Scenes.FindAll<GrowingSpot>().Any(spot =>
        spot.regrows > 0 && spot.resource == resource.configId && BaseUnitUtils.GetXZDistance(spot.Transform.Position, _objTransform.Position) < SpotSize);

    public void ShowCanOptEffect() => _canOptEffect.Show();
    public void HideCanOptEffect() => _canOptEffect.Hide();

    public void LoadModel() => loading = CoroutineMgr.Instance.StartCoroutine(AddGatherRes());

    IEnumerator AddGatherRes()
    {
        if (Rows.Found(resource.Row, resource.configId) is { } row)
        {
            var load = ResourceMgr.Instance.Load<SceneObject>(string.Format(BundleConsts.GATHER_BUNDLE_PATH_FORMATTER, row.ObjMod));
            yield return load;
            loading = null;
            if (load.Resource is SceneObject template)
            {
                if (HoldsLostThings && Data.myPlayerUnit is { IsFalling: true } hero) CoroutineMgr.Instance.StartCoroutine(PlaceUnder(hero, template));
                else Place(template);
            }
        }
        if (IsServers) Manager.LoadComplete(Id);
    }

    /// <summary>Places the hero's things once he lies there, so that they don't show around his legs. The loading of the scene doesn't wait for that.</summary>
    IEnumerator PlaceUnder(BaseUnit hero, SceneObject template)
    {
        while (hero.IsFalling) yield return null;
        if (Manager.GetGatherResByGlobalId(Id) == this) Place(template);
    }

    void Place(SceneObject template)
    {
        var model = _objTransform = Field.Plant(template, Id, resource.x, resource.z, resource.rotation);
        AddCountDownHud();
        AddToMeshBaker(model.Object, resource.x, resource.z);
        if (IsBox || resource.hp > 0) EventConstants.ADD_GATHER_RES.Send(this);
        AddHintHud(model);
        if (resource.hp < 1) UpdateDeadShow();
        if (HoldsLostThings) GuideLineMgr.Instance.LeadToLostThings(this);
        if (CanOpt() && IsServers)
            Manager.AddSceneEntityTransform(Id, _objTransform, Usable.Resource, resource.objRange);
    }

    void AddToMeshBaker(SceneObject obj, float x, float z)
    {
        meshIndex = Field.NinthOf(x, z, Field.Length);
        if (!MeshCombineManager.GATHER_NOT_BATCH_SET.Contains(obj.Name)) MeshCombineManager.Instance.AddGather(obj, meshIndex);
    }

    public void RemoveFromMap()
    {
        Withdraw();
        RemoveHuds();
        Manager.RemoveSceneEntityTransform(Id);
        if (_objTransform.Alive()) MeshCombineManager.Instance.RemoveGather(_objTransform.Object, meshIndex);
        _objTransform.OrNull()?.Object.Destroy();
        _objTransform = null;
        if (loading is not { isDone: false }) return;
        CoroutineMgr.Instance.CancelCoroutine(loading);
        // The model stops loading here, and the scene must not wait for it.
        if (IsServers && Manager.GetGatherResByGlobalId(Id) == this) Manager.LoadComplete(Id);
    }

    /// <summary>Takes the resource off the map, and lets walkers pass where it stood.</summary>
    void Withdraw()
    {
        if (IsServers) CollisionManager.Instance.RemoveStaticElement((uint)Id);
        EventConstants.REMOVE_GATHER_RES.Send(Id);
    }

    public void Update(Resource res)
    {
        resource.Update(res);
        Play(resource.Row?.ObjAct);
        if (!CanOpt()) Manager.RemoveSceneEntityTransform(Id);
    }

    AnimationPlayer? GetAnimation() => _objTransform.OrNull()?.Object.GetComponentInChildren<AnimationPlayer>();

    /// <summary>Returns the same as GetAnimation, since the engine has only one kind of animation.</summary>
    internal AnimationPlayer? GetAnimator() => GetAnimation();

    /// <summary>Plays a clip and returns how many seconds it takes; 0 if the model doesn't have it.</summary>
    float Play(string? clip)
    {
        if (string.IsNullOrEmpty(clip) || GetAnimation() is not { } player || player[clip] is not { } state) return 0;
        state.Wrap = WrapMode.HoldLast;
        state.Time = 0;
        player.Play(clip);
        return state.Length;
    }

    public void OnDeadHandler()
    {
        if (resource.Row is not { } row) return;
        // A resource that has begun to fall can no longer be chosen.
        if (!CanOpt()) Manager.RemoveSceneEntityTransform(Id);
        if (row.GatheredAction == FallingClip)
        {
            AudioManager.Instance.PlayPlaced(CommonAudioConstants.TREE_FALL, _objTransform);
            if (Doing.Now is Gathering { Target: var felled } && felled == Id) HeroMgr.RemarkWhenSeen(ChatConfig.KEEP_LUMBER);
        }
        var burns = string.IsNullOrEmpty(row.GatheredAction) && resource.type == ResourceKind.Burnt;
        var seconds = burns ? BurningTime : Play(row.GatheredAction);
        if (seconds > 0) CoroutineMgr.Instance.StartCoroutine(OnPlayAnimEnd(seconds));
        else UpdateDeadShow();
    }

    IEnumerator OnPlayAnimEnd(float delayTime)
    {
        yield return new IdleForSeconds(delayTime);
        UpdateDeadShow();
    }

    void UpdateDeadShow()
    {
        if (!_objTransform.Alive() || resource.Row is not { } row) return;
        if (row.GatheredState == GoesAway) Manager.RemoveFromMap(Id);
        if (row.GatheredState != StaysChanged) return;
        ShowPart(row.GatheredDisappear, false);
        ShowPart(row.GatheredObjMod, true);
        if (IsBox) return;
        Withdraw();
        if (!CanOpt()) Manager.RemoveSceneEntityTransform(Id);
    }

    /// <param name="paths">One child or several, with a comma between them.</param>
    void ShowPart(string? paths, bool show)
    {
        if (string.IsNullOrEmpty(paths)) return;
        foreach (var path in paths.Split(',')) _objTransform!.FindChild(path)?.Object.SetActive(show);
    }
}
