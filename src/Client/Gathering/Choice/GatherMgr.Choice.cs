using JqClient.Constants;
using Mox.Build;
using Mox.Units.Npc;

namespace Mox.Manager;

// Of all that the hero has within reach one is chosen: it gets a ring, and the Use button shows its icon. Rank says what comes first.
partial class GatherMgr
{
    /// <summary>What the Use button prefers: the last of these that is within reach, and of equals the nearest.</summary>
    public enum Rank
    {
        /// <summary>The dog, which is always about, and its house.</summary>
        Companion,
        /// <summary>People, furniture, damaged walls, resources, the motorbike.</summary>
        Usual,
        /// <summary>What a quest has sent the hero to work on.</summary>
        AskedFor,
    }

    public const string VEHICLE_ICON_NAME = "Main_Icon_Motor", NPCSAY_ICON_NAME = "Main_Icon_dialogue";
    const string RepairIcon = "Main_Icon_Repair", WorkIcon = "Hand";
    const double SecondsBetweenLooks = 0.2;

    /// <summary>What is chosen, by kind; 0 for all others.</summary>
    public int CurrentOptFurnitureId, CurrentOptBuildingId, CurrentGatherId;
    /// <summary>The same. A pet is named by its owner.</summary>
    public ulong CurrentPetId, CurrentVehicleId, CurrentNPCId;
    public SceneEntityTFInfo? CurrentOptEntityInfo;

    readonly SceneEntities _sceneEntityTransform = new();
    bool showsRiding;
    /// <summary>The player has clicked what is chosen. It stays chosen while the hero stands, though something else may be nearer.</summary>
    bool isClicked;
    double nextLook;

    static BaseUnit? MyPet => Data.GetPlayerPet(Data.myId);
    static BuildingBase? Placed(long id) => FurnitureAndBuildingMgr.Instance.GetBuilding(id);

    public void AddSceneEntityTransform(long id, Transform? transform, int sceneEntityType, float objRange, Rank rank = Rank.Usual) =>
        _sceneEntityTransform.Add(id, transform, sceneEntityType, objRange, rank);

    public void RemoveSceneEntityTransform(long id)
    {
        if (_sceneEntityTransform.Remove(id) && CurrentOptEntityInfo?.id == id) ForgetChoice();
    }

    public int GetEntityTypeById(long id) => _sceneEntityTransform[id]?.entityType ?? 0;

    /// <summary>For build mode, in which nothing is used.</summary>
    public void HideAllEntityCanOptEffect() => ForgetChoice();

    public void CheckOpt(Vector3 playerPt)
    {
        if (Build.BuildModeMgr.Instance.InBuildMode) return;
        if (Data.myPlayerUnit is { IsRideOn: true })
        {
            CancleChoosed();
            CurrentOptEntityInfo = null;
            showsRiding = true;
            ShowIcon(VEHICLE_ICON_NAME);
            return;
        }
        if (CurrentLockedGatherId > 0) return;
        var best = _sceneEntityTransform.Best(playerPt, Counts);
        if (best == null) ForgetChoice();
        else if (best != CurrentOptEntityInfo) Choose(best);
    }

    /// <summary>People and the dog come and go while the hero stands.</summary>
    void LookForMovers()
    {
        if (Clock.Time < nextLook || isClicked && CurrentOptEntityInfo != null || Data.myPlayerUnit is not { CanUseRes: true } me) return;
        nextLook = Clock.Time + SecondsBetweenLooks;
        CheckOpt(me.LocalPosition);
    }

    void Choose(SceneEntityTFInfo entity)
    {
        CancleChoosed();
        CurrentOptEntityInfo = entity;
        if (Mark(entity) is { } icon) ShowIcon(icon);
    }

    /// <summary>Adds the places of what he could use if he went there. A damaged wall shows anyway.</summary>
    internal void FindUsable(Vector3 hero, float reach, List<Vector3> places)
    {
        foreach (var entity in _sceneEntityTransform.All)
            if (entity.entityType != Usable.Piece && entity.entityTransform.Alive() && MayBeChosen(entity)
                && Vector3.DistanceSquared(hero, entity.entityTransform.Position) < reach * reach) places.Add(entity.entityTransform.Position);
    }

    /// <summary>A click on a resource, from its foot to its top, or on furniture.</summary>
    internal void UseAt(Vector2 screen)
    {
        const float Share = 0.05f;
        if (BuildModeMgr.Instance.InBuildMode || Data.MainCamera is not { } eye) return;
        if (FurnitureAt(screen, eye) is { } furniture)
        {
            UseFromAfar(furniture.id);
            return;
        }
        var least = Screen.Height * Share;
        SceneEntityTFInfo? clicked = null;
        foreach (var entity in _sceneEntityTransform.All)
            if (entity is { entityType: Usable.Resource, entityTransform: { } place } && place.Alive() && MayBeChosen(entity)
                && DistanceTo(place, screen, eye) is var away && away < least) (clicked, least) = (entity, away);
        if (clicked != null) GatherFromAfar(clicked.id);
    }

    /// <summary>A wall that has not given way hides what is behind it.</summary>
    SceneEntityTFInfo? FurnitureAt(Vector2 screen, Camera eye)
    {
        if (!Queries.Raycast(eye.ScreenRay(screen), eye.Far, 1 << LayerConstants.Furniture | 1 << LayerConstants.Building, out var hit)) return null;
        foreach (var entity in _sceneEntityTransform.All)
            if (entity.entityType == Usable.Furniture && entity.entityTransform == hit.Collider.Transform && MayBeChosen(entity)) return entity;
        return null;
    }

    /// <summary>The hero goes there, and does what the Use button would do.</summary>
    internal void UseFromAfar(long id)
    {
        const float Stroll = 0.3f;
        if (_sceneEntityTransform[id] is not { entityTransform: { } thing } entity) return;
        var reach = MathF.Sqrt(entity.objRangeSquare) - (entity.entityType is Usable.Pet or Usable.Person ? Stroll : 0);
        Errand.GoTo(() => thing.Alive() && MayBeChosen(entity) ? thing.Position : null, reach, () =>
        {
            Choose(entity);
            isClicked = true;
            EventConstants.BC_MESSAGE_CLICK_OBJ.Send();
        });
    }

    /// <summary>The hero goes there and works on it until nothing is left. A box is opened once.</summary>
    public void GatherFromAfar(long id) => Doing.Begin(new Gathering((int)id, untilEmpty: GetGatherResByGlobalId((int)id) is { IsBox: false }));

    /// <summary>Pixels from that point to the thing's upright axis.</summary>
    static float DistanceTo(Transform thing, Vector2 screen, Camera eye)
    {
        const float Foot = 0.4f;
        var top = Foot;
        foreach (var part in thing.Object.GetComponentsInChildren<Renderer>()) top = Math.Max(top, part.Bounds.Max.Y - thing.Position.Y);
        var (low, high) = (eye.WorldToScreen(thing.Position + Vector3.UnitY * Foot), eye.WorldToScreen(thing.Position + Vector3.UnitY * top));
        if (low.Z <= 0 || high.Z <= 0) return float.MaxValue;
        var (from, way) = (low.AsVector2(), (high - low).AsVector2());
        var share = way == default ? 0 : Math.Clamp(Vector2.Dot(screen - from, way) / way.LengthSquared(), 0, 1);
        return Vector2.Distance(screen, from + way * share);
    }

    static bool Counts(SceneEntityTFInfo entity)
    {
        // Who gathers with the button held goes on to the next bush, whoever comes by.
        if (entity.entityType != Usable.Resource && Instance is { IsPressingGatherBtn: true, CurrentGatherId: not 0 }) return false;
        return MayBeChosen(entity) && !(entity.entityType == Usable.Furniture && IsBehindWall(entity));
    }

    static bool IsBehindWall(SceneEntityTFInfo furniture) => Data.myPlayerUnit is { } me && Room.IsWallBetween(me.LocalPosition, furniture.entityTransform!.Position);

    static bool MayBeChosen(SceneEntityTFInfo entity)
    {
        if (entity.entityType is Usable.Pet or Usable.Vehicle) return true;
        if (entity.entityType == Usable.Person) return Data.GetUnit((ulong)entity.id) is NpcUnit { VisibleUnit: true } or BaseNpc { IsOfUse: true };
        if (WorldMapMgr.Instance.IsInNeighborHome()) return false;
        var isClanRaid = WorldMapMgr.Instance.IsInClanRaid();
        return entity.entityType switch
        {
            Usable.Furniture => !isClanRaid,
            // A damaged piece that still works stays known: it may stop working yet.
            Usable.Piece => !isClanRaid && Placed(entity.id)?.CanWork() != true,
            Usable.Resource => Instance.GetGatherResByGlobalId((int)entity.id)?.MayBeTaken == true,
            _ => false,
        };
    }

    /// <summary>Gives the entity its ring and tells its icon: empty for none, null to leave the button as it is.</summary>
    string? Mark(SceneEntityTFInfo entity)
    {
        var unitId = (ulong)entity.id;
        switch (entity.entityType)
        {
            case Usable.Furniture or Usable.Piece:
                if (Placed(entity.id) is not { } placed) return null;
                if (entity.entityType == Usable.Furniture) CurrentOptFurnitureId = placed.GetBuildingId();
                else CurrentOptBuildingId = placed.GetBuildingId();
                placed.ShowCanOptEffect();
                return placed.CanWork() ? IconOfFurniture(placed.GetItemId()) : RepairIcon;
            case Usable.Resource when GetGatherResByGlobalId((int)entity.id) is { } res:
                res.ShowCanOptEffect();
                CurrentGatherId = res.resource.globalId;
                Controller.GuideController.Instance.UpdateAndCheckState();
                return res.resource.Row?.GatherIcon ?? "";
            case Usable.Pet when MyPet is { } pet:
                pet.ShowClickEffect(true);
                CurrentPetId = Data.myId;
                return EnemyConfig.GetConfig(pet.ClientData.SubType)?.OpIcon ?? "";
            case Usable.Vehicle when Data.GetPlayerUnit(unitId) is { } vehicle:
                vehicle.ShowClickEffect(true);
                CurrentVehicleId = unitId;
                return VEHICLE_ICON_NAME;
            case Usable.Person when Data.GetUnit(unitId) is { } person:
                person.ShowClickEffect(true);
                CurrentNPCId = unitId;
                return person is BaseNpc { generalCfg.SingTime: > 0 } ? WorkIcon : NPCSAY_ICON_NAME;
            default:
                return "";
        }
    }

    static string? IconOfFurniture(int itemId)
    {
        if (ItemConfig.GetConfig((uint)itemId) is { RelatedId: not 0 } item) return FurnitureConfig.GetConfig(item.RelatedId)?.OpIcon ?? "";
        LogUtils.Error("[GatherMgr] RefreshObjBtnIcon null itemData of itemID : " + itemId);
        return null;
    }

    /// <summary>Takes the ring off what is chosen.</summary>
    void CancleChoosed()
    {
        switch (CurrentOptEntityInfo)
        {
            case { entityType: Usable.Furniture or Usable.Piece, id: var id }: Placed(id)?.HideCanOptEffect(); break;
            case { entityType: Usable.Resource, id: var id }: GetGatherResByGlobalId((int)id)?.HideCanOptEffect(); break;
            case { entityType: Usable.Pet }: MyPet?.ShowClickEffect(false); break;
            case { id: var id }: Data.GetUnit((ulong)id)?.ShowClickEffect(false); break;
        }
        CurrentOptFurnitureId = CurrentOptBuildingId = CurrentGatherId = 0;
        CurrentPetId = CurrentVehicleId = CurrentNPCId = 0;
        isClicked = false;
    }

    void ForgetChoice()
    {
        if (CurrentOptEntityInfo == null && !showsRiding) return;
        CancleChoosed();
        CurrentOptEntityInfo = null;
        showsRiding = false;
        ShowIcon("");
    }

    static void ShowIcon(string icon) => EventConstants.PLAYER_OPT_OBJ_UPDATE.Send(icon == "" ? null : icon);
}
