namespace Mox.AI;

/// <summary>
/// A stranger, who looks like another player's hero. He gathers the nearest resources, and fights anyone who hits him. The client shows what he does
/// as if the server had sent it.
/// </summary>
public sealed partial class RobotAI : BaseMoveAI
{
    const int Removed = 2, Changed = 3;

    readonly SkillConfig? normalSkillCfg;
    readonly Forager forager;
    double gatherCDTime;

    public RobotAI(BaseUnit unit) : base(unit)
    {
        normalSkillCfg = SkillConfig.GetConfig(unit.GetCurrentNormalSkill());
        forager = new Forager(unit, res => CheckCanGather(res) && LeavesSome(res!.resource.configId));
        if (unit is not RobotUnit { enemyConfig: { } row }) return;
        kick = SkillConfig.GetConfig(row.FirstSkill);
        foreach (var (item, count) in ItemCounts.Parse(row.EquipList))
            if (ConsumableConfig.GetConfig(ItemConfig.GetConfig((uint)item)?.RelatedId ?? 0) is { Hp: > 0 } meal) (food, meals) = (((uint)item, meal), Dice.Shared.Next(count + 1));
    }

    public float GatherCDTime { get => (float)Math.Max(0, gatherCDTime - Clock.Time); set => gatherCDTime = Clock.Time + value; }

    public static bool CheckCanGather(GatherRes? gRes) => Forager.Yields(gRes);

    /// <summary>Whether there are other resources of that kind. The stranger leaves the last one to the player.</summary>
    static bool LeavesSome(int kind)
    {
        var left = 0;
        foreach (var res in GatherMgr.Instance.ResDicValues)
            if (res.resource.configId == kind) left += Math.Max(0, res.resource.hp);
        return left > 1;
    }

    public bool CheckSelfAlive() => IsSelfAlive;

    public void SetAttacker(BaseUnit target)
    {
        if (!IsLiving(Target) && IsLiving(target)) Target = target;
    }

    public bool CheckBeAttacked()
    {
        if (!IsLiving(Target)) Target = null;
        return Target != null;
    }

    public bool CheckInAttackRange() => ReachesTarget(normalSkillCfg);
    public bool CheckInSkillCD() => GatherCDTime > 0 || IsCooling(normalSkillCfg);

    public void AttackTarget()
    {
        if (IsLiving(Target)) Strike(normalSkillCfg, Target.Pid, Target.LocalPosition);
    }

    public void MoveToAttacker()
    {
        if (IsLiving(Target)) MoveTo(Target.LocalPosition, Self.ClientData.Speed);
    }

    public bool CheckHaveGatherRes() => forager.Choose();
    public bool CheckInGatherRange() => forager.IsInRange;
    public void ClearGatherRes() => forager.Forget();

    public void MoveToGatherRes()
    {
        if (forager.Goal() is { } goal) MoveTo(goal, Self.ClientData.Speed);
    }

    public void StartGather()
    {
        if (forager.Chosen?.resource is not { Row: { } row } resource) return;
        GatherCDTime = row.GatherTime;
        // The stranger stops before he swings his tool, since finishing his last step would interrupt the swing.
        Self.ForceStopUnitMove();
        Show(true, resource.globalId);
        CoroutineMgr.Instance.StartCoroutine(DelayUpdateGatherHp(row.DisappearTime));
        CoroutineMgr.Instance.StartCoroutine(DelayStopGather(row.GatherTime));
    }

    public IEnumerator DelayStopGather(float delay)
    {
        yield return new IdleForSeconds(delay);
        GatherCDTime = 0;
        if (!Self.IsDestroy) Show(false, 0);
    }

    /// <summary>
    /// Reduces the resource by what the stranger has gathered. A resource that is picked by hand is gone at once; any other loses as much as his tool
    /// takes off.
    /// </summary>
    public IEnumerator DelayUpdateGatherHp(float delay)
    {
        yield return new IdleForSeconds(delay);
        // While the server is counting a swing by the player's hero, its answer would restore what the stranger takes now.
        while (GatherMgr.Instance.AwaitsCount) yield return null;
        if (!IsSelfAlive || forager.Chosen?.resource is not { } resource) yield break;
        var isPicked = resource.type == ResourceKind.Picked;
        if ((isPicked ? resource.hp : ToolStrength()) is not { } damage) yield break;
        GatherMgr.Instance.SendSyncGatherData(resource.globalId, damage);

        var after = isPicked ? new Resource { globalId = resource.globalId } : ProtoBuf.Serializer.DeepClone(resource);
        after.hp = Math.Max(0, resource.hp - damage);
        Data.pushDelegate.OnReceiveSceneRes(new ResourceList { state = isPicked ? Removed : Changed, list = { after } });
    }

    int? ToolStrength() => Self is PlayerUnit { userHeroData: { } hero } && ItemConfig.GetConfig((uint)hero.TempWeaponItemId) is { } tool
        ? EquipConfig.GetConfig(tool.RelatedId)?.GatherAttack
        : null;

    void Show(bool action, int globalId) =>
        Data.pushDelegate.OnSyncGatherAction(new GatherAction { action = action, actorId = (long)Self.Pid, globalId = globalId });
}
