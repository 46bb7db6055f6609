using JqClient.Constants;
using Mox.Build;

namespace Mox.Manager;

// Of all that the hero could use, the nearest is chosen: it gets a ring, and the Use button shows its icon. His pet, which is always
// about, is chosen only where there is nothing but its house.
partial class GatherMgr
{
    public const string VEHICLE_ICON_NAME = "Main_Icon_Motor", NPCSAY_ICON_NAME = "Main_Icon_dialogue";
    const string RepairIcon = "Main_Icon_Repair";

    /// <summary>What is chosen, by kind; 0 for all others.</summary>
    public int CurrentOptFurnitureId, CurrentOptBuildingId, CurrentGatherId;
    /// <summary>The same. A pet is named by its owner.</summary>
    public ulong CurrentPetId, CurrentVehicleId, CurrentNPCId;
    public SceneEntityTFInfo? CurrentOptEntityInfo;

    readonly SceneEntities _sceneEntityTransform = new();
    bool showsRiding;

    static BaseUnit? MyPet => Data.GetPlayerPet(Data.myId);
    static BuildingBase? Placed(long id) => FurnitureAndBuildingMgr.Instance.GetBuilding(id);

    public void AddSceneEntityTransform(long id, Transform? transform, int sceneEntityType, float objRange) =>
        _sceneEntityTransform.Add(id, transform, sceneEntityType, objRange);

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
        var nearest = _sceneEntityTransform.Nearest(playerPt, entity => entity.entityType != SCENE_ENTITY_TYPE_4 && MayBeChosen(entity));
        if (nearest == null || IsThePets(nearest)) nearest = _sceneEntityTransform.Nearest(playerPt, entity => IsThePets(entity) && MayBeChosen(entity));
        if (nearest == null) ForgetChoice();
        else if (nearest != CurrentOptEntityInfo)
        {
            CancleChoosed();
            CurrentOptEntityInfo = nearest;
            if (Mark(nearest) is { } icon) ShowIcon(icon);
        }
    }

    /// <summary>Adds the places of what he could use if he went there. A damaged wall shows anyway.</summary>
    internal void FindUsable(Vector3 hero, float reach, List<Vector3> places)
    {
        foreach (var entity in _sceneEntityTransform.All)
            if (entity.entityType != SCENE_ENTITY_TYPE_2 && entity.entityTransform.Alive() && MayBeChosen(entity)
                && Vector3.DistanceSquared(hero, entity.entityTransform.Position) < reach * reach) places.Add(entity.entityTransform.Position);
    }

    static bool CanGo => !BuildModeMgr.Instance.InBuildMode && AbleHero is { IsRideOn: false };

    /// <summary>A click on a resource, from its foot to its top, or on furniture.</summary>
    internal void UseAt(Vector2 screen)
    {
        const float Share = 0.05f;
        if (!CanGo || Data.MainCamera is not { } eye) return;
        if (FurnitureAt(screen, eye) is { } furniture)
        {
            UseFromAfar(furniture);
            return;
        }
        var least = Screen.Height * Share;
        SceneEntityTFInfo? clicked = null;
        foreach (var entity in _sceneEntityTransform.All)
            if (entity is { entityType: SCENE_ENTITY_TYPE_3, entityTransform: { } place } && place.Alive() && MayBeChosen(entity)
                && DistanceTo(place, screen, eye) is var away && away < least) (clicked, least) = (entity, away);
        if (clicked != null) GatherFromAfar(clicked.id);
    }

    /// <summary>A wall that has not given way hides what is behind it.</summary>
    SceneEntityTFInfo? FurnitureAt(Vector2 screen, Camera eye)
    {
        if (!Queries.Raycast(eye.ScreenRay(screen), eye.Far, 1 << LayerConstants.Furniture | 1 << LayerConstants.Building, out var hit)) return null;
        foreach (var entity in _sceneEntityTransform.All)
            if (entity.entityType == SCENE_ENTITY_TYPE_1 && entity.entityTransform == hit.Collider.Transform && MayBeChosen(entity)) return entity;
        return null;
    }

    void UseFromAfar(SceneEntityTFInfo furniture) => GUI.Errand.Instance.GoTo(
        () => furniture.entityTransform.Alive() && MayBeChosen(furniture) ? furniture.entityTransform.Position : null, MathF.Sqrt(furniture.objRangeSquare),
        () =>
        {
            // Bed and shower take only whoever has chosen them, and something else may be nearer.
            CancleChoosed();
            CurrentOptEntityInfo = furniture;
            if (Mark(furniture) is { } icon) ShowIcon(icon);
            EventConstants.BC_MESSAGE_CLICK_OBJ.Send(Placed(furniture.id)?.GetBuildingId());
        });

    /// <summary>The hero goes there and works on it, as while the Use button is held. A box is opened once.</summary>
    public void GatherFromAfar(long id)
    {
        if (!CanGo || _sceneEntityTransform[id] is not { entityTransform: { } thing } entity) return;
        GUI.Errand.Instance.GoTo(() => thing.Alive() && MayBeChosen(entity) ? thing.Position : null, MathF.Sqrt(entity.objRangeSquare), () =>
        {
            CurrentLockedGatherId = (int)id;
            clickedGatherId = GetGatherResByGlobalId((int)id) is { IsBox: false } ? (int)id : 0;
        });
    }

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

    static bool IsThePets(SceneEntityTFInfo entity)
    {
        const uint DogHouse = 5;
        return entity.entityType == SCENE_ENTITY_TYPE_4
            || entity.entityType == SCENE_ENTITY_TYPE_1 && ItemConfig.GetConfig((uint)(Placed(entity.id)?.GetItemId() ?? 0))?.Type == DogHouse;
    }

    bool MayBeChosen(SceneEntityTFInfo entity)
    {
        if (entity.entityType is SCENE_ENTITY_TYPE_4 or SCENE_ENTITY_TYPE_5 or SCENE_ENTITY_TYPE_6) return true;
        if (WorldMapMgr.Instance.IsInNeighborHome()) return false;
        var isClanRaid = WorldMapMgr.Instance.IsInClanRaid();
        return entity.entityType switch
        {
            SCENE_ENTITY_TYPE_1 => !isClanRaid,
            // A damaged piece that still works stays known: it may stop working yet.
            SCENE_ENTITY_TYPE_2 => !isClanRaid && Placed(entity.id)?.CanWork() != true,
            SCENE_ENTITY_TYPE_3 => GetGatherResByGlobalId((int)entity.id)?.MayBeTaken == true,
            _ => false,
        };
    }

    /// <summary>Gives the entity its ring and tells its icon: empty for none, null to leave the button as it is.</summary>
    string? Mark(SceneEntityTFInfo entity)
    {
        var unitId = (ulong)entity.id;
        switch (entity.entityType)
        {
            case SCENE_ENTITY_TYPE_1 or SCENE_ENTITY_TYPE_2:
                if (Placed(entity.id) is not { } placed) return null;
                if (entity.entityType == SCENE_ENTITY_TYPE_1) CurrentOptFurnitureId = placed.GetBuildingId();
                else CurrentOptBuildingId = placed.GetBuildingId();
                placed.ShowCanOptEffect();
                return placed.CanWork() ? IconOfFurniture(placed.GetItemId()) : RepairIcon;
            case SCENE_ENTITY_TYPE_3 when GetGatherResByGlobalId((int)entity.id) is { } res:
                res.ShowCanOptEffect();
                CurrentGatherId = res.resource.globalId;
                Controller.GuideController.Instance.UpdateAndCheckState();
                return res.resource.Row?.GatherIcon ?? "";
            case SCENE_ENTITY_TYPE_4 when MyPet is { } pet:
                pet.ShowClickEffect(true);
                CurrentPetId = Data.myId;
                return EnemyConfig.GetConfig(pet.ClientData.SubType)?.OpIcon ?? "";
            case SCENE_ENTITY_TYPE_5 when Data.GetPlayerUnit(unitId) is { } vehicle:
                vehicle.ShowClickEffect(true);
                CurrentVehicleId = unitId;
                return VEHICLE_ICON_NAME;
            case SCENE_ENTITY_TYPE_6 when Data.GetPlayerUnit(unitId) is NpcUnit { VisibleUnit: true } npc:
                npc.ShowClickEffect(true);
                CurrentNPCId = unitId;
                return NPCSAY_ICON_NAME;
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
            case { entityType: SCENE_ENTITY_TYPE_1 or SCENE_ENTITY_TYPE_2, id: var id }: Placed(id)?.HideCanOptEffect(); break;
            case { entityType: SCENE_ENTITY_TYPE_3, id: var id }: GetGatherResByGlobalId((int)id)?.HideCanOptEffect(); break;
            case { entityType: SCENE_ENTITY_TYPE_4 }: MyPet?.ShowClickEffect(false); break;
            case { id: var id }: Data.GetPlayerUnit((ulong)id)?.ShowClickEffect(false); break;
        }
        CurrentOptFurnitureId = CurrentOptBuildingId = CurrentGatherId = 0;
        CurrentPetId = CurrentVehicleId = CurrentNPCId = 0;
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
