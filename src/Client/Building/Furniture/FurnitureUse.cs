using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Build;

/// <summary>
/// The time that the player's hero spends in a bed or a shower. It lasts as long as his unit has the state for it. <see cref="End"/> undoes everything
/// that it changes: when the time is up, when he gets up or dies, and when the furniture's model is removed.
/// </summary>
sealed class FurnitureUse(Furniture furniture)
{
    readonly List<Coroutine> routines = [];
    Row state;
    Action? putBack;

    public BaseUnit? Unit { get; private set; }
    /// <summary>The material that the hero wears during his stay; with null he keeps his own.</summary>
    public Material? Skin { get; private set; }

    public static InteractFurnitureParaConfig? RowOf(ItemConfig? item) =>
        FurnitureConfig.GetConfig(item?.RelatedId ?? 0) is { } row ? InteractFurnitureParaConfig.GetConfig(row.InteractPara) : null;

    InteractFurnitureParaConfig? Interaction => RowOf(furniture.userFurniture.Item);
    bool IsOperated => !furniture.IsNewFurniture() && furniture.GetBuildingId() == GatherMgr.Instance.CurrentOptFurnitureId;

    /// <summary>Whether the hero may use it. Without a row in the table he may not, since nothing would end it.</summary>
    public bool MayBegin(UnitState wish) => IsOperated && Interaction != null && Unit == null && Data.myPlayerUnit?.StateMachine.IsEventForbidden(wish) == false;

    public bool Concerns(ulong unitId) => Unit?.Pid == unitId || Unit == null && IsOperated && unitId == Data.myId && Data.GetPlayerUnit(unitId) != null;

    public void Begin(BaseUnit unit, Row heldState, float ringHeight)
    {
        (Unit, state) = (unit, heldState);
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        furniture.HideCanOptEffect();
        Data.cameraManager?.InitOnceTarget(null);
        unit.ForceStopUnitMove();
        PanelManager.CheckShow(PanelId.GATHER_PROGRESS,
            new object?[] { Interaction?.Time ?? 0, furniture.GetBuildingGO()?.Transform, ringHeight, furniture.userFurniture.Item?.CDIcon });
        Doing.Wish(new Resting(heldState));
    }

    public void Run(IEnumerator routine) => routines.Add(CoroutineMgr.Instance.StartCoroutine(routine));

    public IEnumerator LoadSkin(string path)
    {
        var load = ResourceMgr.Instance.Load<Material>(path);
        yield return load;
        Skin ??= load.Resource as Material;
    }

    /// <summary>Ends the unit's state after that time, or when the unit dies. A time below 0 means forever.</summary>
    public static IEnumerator RemoveStateAfter(BaseUnit unit, Row state, float seconds)
    {
        var time = new IdleForSeconds(seconds < 0 ? int.MaxValue : seconds);
        do yield return null;
        while (!time.isDone && !unit.IsDead);
        unit.StateMachine.RemoveState(state);
    }

    public IEnumerator After(float seconds, ulong unitId, Action<BaseUnit> act)
    {
        yield return new IdleForSeconds(seconds);
        if (Unit is { IsDead: false } unit && unit.Pid == unitId) act(unit);
    }

    public void Attach(BaseUnit unit, Vector3 offset, uint action)
    {
        if (unit is not PlayerUnit { CanUseRes: true, ModelSlot: { } slot } hero || putBack != null || furniture.GetBuildingGO() is not { } model) return;
        var (place, facing) = (unit.LocalPosition, unit.Motor.FacingDirection);
        hero.userHeroData?.ShowDefaultAvata();
        if (Skin != null) slot.ShowerRenderList.ForEach(part => slot.Dye(part, Skin));
        unit.PutOn(model.Transform, offset with { Y = 0 });
        slot.Transform.LocalPosition = new Vector3(0, offset.Y, 0);
        unit.SetFacing(furniture.userFurniture.rotation);
        unit.AnimationControl.FadeIn(action);
        hero.HasShutEyes = state == Row.Sleep;

        putBack = () =>
        {
            hero.HasShutEyes = false;
            hero.userHeroData?.HideDefaultAvata();
            unit.RefreshAvatar();
            unit.StandFree();
            unit.Put(place);
            unit.Motor.FacingDirection = facing;
            slot.Transform.LocalPosition = Vector3.Zero;
            unit.AnimationControl.StopActionForce(action);
        };
    }

    /// <summary>Ends the use and undoes what it changed. False when nobody was using the furniture.</summary>
    public bool End()
    {
        if (Unit is not { } unit) return false;
        Unit = null;
        routines.ForEach(routine => CoroutineMgr.Instance.CancelCoroutine(routine));
        routines.Clear();
        if (unit.PlayerObj.Alive()) putBack?.Invoke();
        putBack = null;
        unit.StateMachine.RemoveState(state);
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
        PanelManager.Close(PanelId.GATHER_PROGRESS);
        Data.cameraManager?.ExitOnceTargetMode();
        if (IsOperated) furniture.ShowCanOptEffect();
        return true;
    }
}
