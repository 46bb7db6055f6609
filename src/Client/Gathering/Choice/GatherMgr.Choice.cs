namespace Mox.Manager;

// The thing that E would use has a ring, and its icon is on the Use button. GatherMgr.Use says which thing that is.
partial class GatherMgr
{
    public const string VEHICLE_ICON_NAME = "Main_Icon_Motor", NPCSAY_ICON_NAME = "Main_Icon_dialogue";
    const string RepairIcon = "Main_Icon_Repair", WorkIcon = "Hand";
    const double SecondsBetweenLooks = 0.2;
    /// <summary>By how many metres things in front of the hero count as nearer.</summary>
    const float Lean = 0.7f;

    /// <summary>The id of the chosen thing, in the field for its kind (furniture, piece of a building, resource); the others are 0.</summary>
    public int CurrentOptFurnitureId, CurrentOptBuildingId, CurrentGatherId;
    /// <summary>The id of the chosen unit, in the field for its kind; the others are 0. For a pet it is the owner's id.</summary>
    public ulong CurrentPetId, CurrentVehicleId, CurrentNPCId;
    public SceneEntityTFInfo? CurrentOptEntityInfo;

    readonly SceneEntities _sceneEntityTransform = new();
    readonly ModelMark spotRing = new(Gather.GatherRes.RingPath, "_canOptEffect", static () => Instance.CurrentOptEntityInfo?.entityTransform.OrNull(),
        static ring => Instance.FitRing(ring));
    bool showsRiding;
    /// <summary>Whether the player has clicked the chosen thing, and the hero hasn't walked since.</summary>
    bool isClicked;
    double nextLook;

    static BaseUnit? MyPet => Data.GetPlayerPet(Data.myId);
    static BuildingBase? Placed(long id) => FurnitureAndBuildingMgr.Instance.GetBuilding(id);

    public void AddSceneEntityTransform(long id, Transform? transform, int sceneEntityType, float objRange) =>
        _sceneEntityTransform.Add(id, transform, sceneEntityType, objRange);

    public void RemoveSceneEntityTransform(long id)
    {
        if (_sceneEntityTransform.Remove(id) && CurrentOptEntityInfo?.id == id) ForgetChoice();
    }

    public int GetEntityTypeById(long id) => _sceneEntityTransform[id]?.entityType ?? 0;

    /// <summary>Called by build mode, in which nothing can be used.</summary>
    public void HideAllEntityCanOptEffect() => ForgetChoice();

    public void CheckOpt(Vector3 playerPt)
    {
        if (Build.BuildModeMgr.Instance.InBuildMode || Data.myPlayerUnit is not { } me) return;
        if (me.IsRideOn)
        {
            CancleChoosed();
            CurrentOptEntityInfo = null;
            showsRiding = true;
            ShowIcon(VEHICLE_ICON_NAME);
            return;
        }
        var best = Uses(me, playerPt).FirstOrDefault(static thing => thing != null);
        if (best == null) ForgetChoice();
        else if (best.id != CurrentOptEntityInfo?.id || best.entityTransform != CurrentOptEntityInfo.entityTransform) Choose(best);
        // The model may have been reused for another piece of loot, so what E does with it has to be updated.
        else CurrentOptEntityInfo.use = best.use;
    }

    void FitRing(Transform ring)
    {
        // The position of a plate is the middle of its room, at hip height.
        ring.Position = ring.Position with { Y = 0 };
        if (CurrentOptEntityInfo is { ringRadius: var radius }) ring.LocalScale = new Vector3(radius, 1, radius);
    }

    /// <summary>Looks for things to choose while the hero stands still, since people and the dog keep moving.</summary>
    void LookForMovers()
    {
        if (Clock.Time < nextLook || Data.myPlayerUnit is not { CanUseRes: true } me) return;
        nextLook = Clock.Time + SecondsBetweenLooks;
        CheckOpt(me.LocalPosition);
    }

    void Choose(SceneEntityTFInfo entity)
    {
        CancleChoosed();
        // The hero has got off beside it.
        showsRiding = false;
        CurrentOptEntityInfo = entity;
        if (Mark(entity) is { } icon) ShowIcon(icon);
    }

    /// <summary>Adds the places of everything near the hero that he could walk to and use, except damaged walls, which are easy to see.</summary>
    internal void FindUsable(Vector3 hero, float reach, List<Vector3> places)
    {
        foreach (var entity in _sceneEntityTransform.All)
            if (entity.entityType != Usable.Piece && entity.entityTransform.Alive() && MayBeChosen(entity)
                && Vector3.DistanceSquared(hero, entity.entityTransform.Position) < reach * reach) places.Add(entity.entityTransform.Position);
    }

    /// <summary>Sends the hero to the thing, where he does what the Use button would do.</summary>
    internal void UseFromAfar(long id)
    {
        Doing.Wish(new Deed(hero => _sceneEntityTransform[id] is { } entity ? ObjectionTo(entity, hero) : ObjectionToOthers((ulong)id), () =>
        {
            var entity = _sceneEntityTransform[id]!;
            // The hero turns to his workbench, as he does to a tree. If he is only running past, he keeps going.
            if (entity is { entityType: Usable.Furniture, entityTransform: { } place } && Data.myPlayerUnit is { State.IsMove: false } me)
                me.FacingDirection = Angles.Heading(place.Position - me.LocalPosition);
            Use(entity);
            isClicked = true;
        }, id));
    }

    /// <summary>Call this when a click has turned the hero to somebody. As long as he stands there, the Use button keeps meaning that person.</summary>
    internal void StayWith(ulong person)
    {
        if (_sceneEntityTransform[(long)person] is not { } entity) return;
        Choose(entity);
        isClicked = true;
    }

    /// <summary>The hero can't use another player's dog or motorbike. The dog may be a stray that only follows that player.</summary>
    static Refusal ObjectionToOthers(ulong id)
    {
        return Data.GetUnit(id) switch
        {
            PetUnit => new Refusal(() => TellOwner(NameOf((ulong)(PetMgr.Instance.GetPet(id)?.uid ?? 0)), MasterText)),
            VehicleUnit bike => new Refusal(() => TellOwner(NameOf(bike.Owner))),
            _ => Refusal.Plain,
        };

        static string? NameOf(ulong player) => Data.GetPlayerUnit(player)?.ClientData.Name;
    }

    /// <summary>Calls the script for this kind of thing. If the hero can't use the thing now, the script tells the player why.</summary>
    void Use(SceneEntityTFInfo entity)
    {
        Choose(entity);
        EventConstants.BC_MESSAGE_CLICK_OBJ.Send();
    }

    /// <summary>Why the hero can't use the thing now. He goes a little nearer to somebody who may walk on in the meantime.</summary>
    static Refusal? ObjectionTo(SceneEntityTFInfo entity, PlayerUnit hero)
    {
        const float Stroll = 0.3f;
        if (entity.entityTransform.OrNull() is not { Position: var place } || !MayBeChosen(entity)) return Refusal.Plain;
        // Without this, each further press while the hero digs up a herb would make him start again.
        if (Data.GetUnit((ulong)entity.id) is BaseNpc npc && npc.Objection(hero) is { } why) return why;
        var isOfUse = entity.entityType == Usable.Pet ? !PetMgr.Instance.IsHomeless : Placed(entity.id)?.IsOfUse != false;
        if (!isOfUse) return new Refusal(() => Instance.Use(entity));
        return TooFar.ToReach(place, MathF.Sqrt(entity.objRangeSquare) - (entity.entityType is Usable.Pet or Usable.Person ? Stroll : 0), hero);
    }

    /// <summary>Sends the hero to the resource, where he works until nothing is left. A box is only opened.</summary>
    public void GatherFromAfar(long id) => Doing.Wish(new Gathering((int)id, untilEmpty: GetGatherResByGlobalId((int)id) is { IsBox: false }));

    /// <summary>
    /// Heroes who died in one spot leave their things on top of each other. The player gets his own first, or else things that aren't locked for others.
    /// </summary>
    SceneEntityTFInfo FirstOfRemains(SceneEntityTFInfo meant)
    {
        var place = meant.entityTransform!.Position;
        return Remains(meant) == null ? meant : Nearest(things => things.HoldsLostThings) ?? Nearest(things => things.resource.CanUseGatherBoxItems()) ?? meant;

        Gather.GatherRes? Remains(SceneEntityTFInfo thing) => thing.entityType == Usable.Resource
            && GetGatherResByGlobalId((int)thing.id) is { } things && things.resource.configId == GatherConfig.Corpse ? things : null;
        SceneEntityTFInfo? Nearest(Predicate<Gather.GatherRes> isMeant) => _sceneEntityTransform.Nearest(place, place, thing =>
            Remains(thing) is { } things && isMeant(things) && BaseUnitUtils.GetXZDistance(place, thing.entityTransform!.Position) < ArmsLength);
    }

    /// <summary>Whether only the host can use it while the hero visits him. Our own server lets a guest repair damaged things and help with a blueprint.</summary>
    internal static bool IsHosts(BuildingBase placed) => WorldMapMgr.Instance.IsInNeighborHome() && (placed.CanWork() || !Data.ServerKnowsAdditions);

    static bool MayBeChosen(SceneEntityTFInfo entity)
    {
        if (entity.entityType is Usable.Pet or Usable.Vehicle) return true;
        if (entity.entityType == Usable.Person) return Data.GetUnit((ulong)entity.id) is NpcUnit { VisibleUnit: true } or BaseNpc { IsOfUse: true };
        if (WorldMapMgr.Instance.IsInNeighborHome()) return entity.entityType is Usable.Furniture or Usable.Piece && Placed(entity.id) is { } placed && !IsHosts(placed);
        var isClanRaid = WorldMapMgr.Instance.IsInClanRaid();
        return entity.entityType switch
        {
            Usable.Furniture => !isClanRaid,
            // A damaged piece that still works stays on the list, since further damage may change that.
            Usable.Piece => !isClanRaid && Placed(entity.id)?.CanWork() != true,
            Usable.Resource => Instance.GetGatherResByGlobalId((int)entity.id)?.MayBeTaken == true,
            _ => false,
        };
    }

    /// <summary>Shows the ring under the chosen thing. Returns the Use button's icon: empty for none, null to leave it as it is.</summary>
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
                return res.Icon;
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
            case Usable.Spot:
                spotRing.Show();
                return entity.icon;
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

    void CancleChoosed()
    {
        switch (CurrentOptEntityInfo)
        {
            case { entityType: Usable.Furniture or Usable.Piece, id: var id }: Placed(id)?.HideCanOptEffect(); break;
            case { entityType: Usable.Resource, id: var id }: GetGatherResByGlobalId((int)id)?.HideCanOptEffect(); break;
            case { entityType: Usable.Spot }: spotRing.Remove(); break;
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
