namespace Mox.Engine;

// Finds units by id, by kind or around a point. Returns null for what isn't there, and never fails.
partial class GameDataMgr
{
    /// <summary>The model of units that only mark a point.</summary>
    const string MarkerModel = "MonsterEmpty";

    /// <summary>Finds a unit. The player's own hero is found even while he isn't registered.</summary>
    public BaseUnit? GetPlayerUnit(ulong pid) => pid == 0 ? null : pid == myId ? myPlayerUnit : (BaseUnit?)GetUnit(pid);

    /// <summary>Finds a unit, including the NPCs that exist only in this client.</summary>
    public override Unit? GetUnit(ulong pid) => base.GetUnit(pid) ?? GameMgr.Instance.NpcMgr.FindMgr[pid];

    IEnumerable<BaseUnit> Units => playerUnits.GetUnits().OfType<BaseUnit>();

    IEnumerable<BaseUnit> UnitsOf(uint templateId) => Units.Where(unit => unit.ClientData.SubType == templateId);

    /// <summary>The first unit of that kind, alive or dead.</summary>
    public BaseUnit? GetPlayerUnit(uint templateId) => UnitsOf(templateId).FirstOrDefault();

    public List<BaseUnit> GetPlayerUnits(uint templateId) => [.. UnitsOf(templateId)];

    /// <summary>The units around a point that can be targeted, except pets. The origin means the position of the player's hero.</summary>
    public List<BaseUnit> GetNearUnits(Vector3 startPt, float range, uint selectCfgId)
    {
        var from = OriginOr(startPt);
        var found = new List<BaseUnit>();
        foreach (var unit in Units)
        {
            if (unit.ClientData.Type == EntityType.Pet || unit.IsDead || !CanBeSeen(unit)) continue;
            if (unit.DistanceFrom(from) <= range) found.Add(unit);
        }
        return found;
    }

    public List<BaseUnit> GetNearEnemyUnits(Vector3 startPt, float range, uint selectCfgId) =>
        GetNearUnits(startPt, range, selectCfgId).FindAll(u => u is EnemyUnit);

    public BaseUnit? GetNearestUnit(Vector3 startPt, float range, uint selectCfgId) =>
        TargetChooser.Nearest(GetNearUnits(startPt, range, selectCfgId), OriginOr(startPt), range);

    Vector3 OriginOr(Vector3 place) => place == Vector3.Zero && myPlayerUnit != null ? myPlayerUnit.LocalPosition : place;

    /// <summary>Whether the player can see the unit: it is not invisible to him, and not just a marker.</summary>
    bool CanBeSeen(BaseUnit unit) =>
        unit.ModelCfg?.Model != MarkerModel && !unit.IgnoreAutoFire
        && (!unit.State.Invisible || unit.ClientData.Camp == myPlayerUnit?.ClientData.Camp);

    /// <summary>Whether the unit stands where the camera looks.</summary>
    internal static bool IsOnScreen(BaseUnit unit)
    {
        if (Camera.Main is not { } eye) return true;
        var at = eye.WorldToScreen(unit.LocalPosition + Vector3.UnitY);
        return at.Z > 0 && at.X > 0 && at.Y > 0 && at.X < Screen.Width && at.Y < Screen.Height;
    }

    /// <summary>The living unit of that kind that is nearest to the player's hero.</summary>
    public BaseUnit? GetUnitByTemplateId(uint templateId)
    {
        var from = OriginOr(Vector3.Zero);
        return UnitsOf(templateId).Where(unit => !unit.IsDead).MinBy(unit => Vector3.DistanceSquared(from, unit.LocalPosition));
    }

    public EnemyUnit? GetEnemyByCfgId(int id) => playerUnits.GetEnemyByCfgId(id);
    public NpcUnit? GetNpcUnitByStaticId(int id) => playerUnits.GetNpcByStaticId(id);

    public bool GetIsHaveNpc(int gridX, int gridZ) => GetNpcOn(gridX, gridZ) != null;

    /// <summary>The visible NPC that stands in this cell of the build grid, or on its edge.</summary>
    internal BaseUnit? GetNpcOn(int gridX, int gridZ)
    {
        float length = GameConfig.GridLength;
        return Units.OfType<NpcUnit>().Where(npc => npc.VisibleUnit).Concat(GameMgr.Instance.NpcMgr.FindMgr.GetAllNpc())
            .FirstOrDefault(npc => In(npc.LocalPosition.X, gridX) && In(npc.LocalPosition.Z, gridZ));

        bool In(float place, int cell) => (cell - 1) * length <= place && place <= cell * length;
    }

    public BaseUnit? GetPlayerPet(ulong userId) =>
        userId == 0 ? null : playerUnits[userId + (ulong)GameConfig.PetIdMinusUserId] as BaseUnit;

    public void AddPlayerUnit(ulong pid, BaseUnit unit)
    {
        CollisionManager.Instance.AddMoveUnit(unit, unit.GetCollisionType());
        playerUnits.AddUnit(pid, unit);
    }

    public void AddPlayerPet(ulong petId, BaseUnit unit) => AddPlayerUnit(petId, unit);

    public bool CheckPlayerJob(uint jobId) => MainJob?.JobType == jobId;
    public bool IsPlayerJiaShi() => CheckPlayerJob(JIASHI_JOBTYPE);
    public bool IsPlayerSheShou() => CheckPlayerJob(SHESHOU_JOBTYPE);
    public bool IsPlayerYiShi() => CheckPlayerJob(YISHI_JOBTYPE);

    /// <summary>While the player is only chatting, the units' animations pause.</summary>
    public void ChangeSimpleChatState(bool enable)
    {
        InSimpleChatMode = enable;
        foreach (var unit in Units) unit.SetAnimationState(!enable);
        foreach (var npc in GameMgr.Instance.NpcMgr.FindMgr.GetAllNpc()) npc.SetAnimationState(!enable);
    }

    /// <summary>Makes new units appear one after another.</summary>
    public DelayShowMgr CreateUnitDelay
    {
        get
        {
            if (_createUnitDelay.Alive()) return _createUnitDelay;
            _createUnitDelay = new SceneObject("DelayShowMgr").AddComponent<DelayShowMgr>();
            _createUnitDelay.DelayTime = 0.1f;
            return _createUnitDelay;
        }
    }
}
