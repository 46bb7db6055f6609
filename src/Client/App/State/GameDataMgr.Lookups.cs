using System.Linq;

namespace Mox.Engine;

// Finding units: by id, by kind, around a place. What isn't there is null, never an error.
partial class GameDataMgr
{
    /// <summary>The model of units that only mark a place.</summary>
    const string MarkerModel = "MonsterEmpty";

    /// <summary>Also the own unit while the registry doesn't hold it.</summary>
    public BaseUnit? GetPlayerUnit(ulong pid) => pid == 0 ? null : pid == myId ? myPlayerUnit : (BaseUnit?)GetUnit(pid);

    /// <summary>Also the client's own NPCs.</summary>
    public override Unit? GetUnit(ulong pid) => base.GetUnit(pid) ?? GameMgr.Instance.NpcMgr.FindMgr[pid];

    IEnumerable<BaseUnit> Units => playerUnits.GetUnits().OfType<BaseUnit>();

    IEnumerable<BaseUnit> UnitsOf(uint templateId) => Units.Where(unit => unit.ClientData.SubType == templateId);

    /// <summary>The first of that template, alive or dead.</summary>
    public BaseUnit? GetPlayerUnit(uint templateId) => UnitsOf(templateId).FirstOrDefault();

    public List<BaseUnit> GetPlayerUnits(uint templateId) => [.. UnitsOf(templateId)];

    /// <summary>Units that can be chosen, pets left out. A start at the origin means around the own hero.</summary>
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

    /// <summary>Neither a mere marker nor hidden from the own camp.</summary>
    bool CanBeSeen(BaseUnit unit) =>
        unit.ModelCfg?.Model != MarkerModel && !unit.IgnoreAutoFire
        && (!unit.State.Invisible || unit.ClientData.Camp == myPlayerUnit?.ClientData.Camp);

    /// <summary>The living one nearest to the own hero.</summary>
    public BaseUnit? GetUnitByTemplateId(uint templateId)
    {
        var from = OriginOr(Vector3.Zero);
        return UnitsOf(templateId).Where(unit => !unit.IsDead).MinBy(unit => Vector3.DistanceSquared(from, unit.LocalPosition));
    }

    public EnemyUnit? GetEnemyByCfgId(int id) => playerUnits.GetEnemyByCfgId(id);
    public NpcUnit? GetNpcUnitByStaticId(int id) => playerUnits.GetNpcByStaticId(id);

    /// <summary>Does a visible NPC stand in that cell of the build grid, its edges included?</summary>
    public bool GetIsHaveNpc(int gridX, int gridZ)
    {
        float length = GameConfig.GridLength;
        var ofServer = Units.OfType<NpcUnit>().Where(npc => npc.VisibleUnit).Select(npc => npc.ClientData.position);
        return ofServer.Concat(GameMgr.Instance.NpcMgr.FindMgr.GetAllNpc().Select(npc => npc.LocalPosition)).Any(at => In(at.X, gridX) && In(at.Z, gridZ));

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

    /// <summary>Units stand still while the player only chats.</summary>
    public void ChangeSimpleChatState(bool enable)
    {
        InSimpleChatMode = enable;
        foreach (var unit in Units) unit.SetAnimationState(!enable);
        foreach (var npc in GameMgr.Instance.NpcMgr.FindMgr.GetAllNpc()) npc.SetAnimationState(!enable);
    }

    /// <summary>Lets new units appear one after another.</summary>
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
