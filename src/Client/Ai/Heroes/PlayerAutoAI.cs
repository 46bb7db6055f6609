using JqClient.AI;
using Mox.Loot;

namespace Mox.AI;

/// <summary>
/// Plays the player's hero while "Auto" is on, using him as the stick and the buttons would. Enemies close by come first, then the loot they have
/// left, then resources. He ignores anything that he can't get to, such as a bush across a lake.
/// </summary>
public sealed class PlayerAutoAI : BaseAI
{
    const float CHECK_ENEMY_DISTANCE = 5;
    const float GrassDistance = 15;
    const float LootDistance = 15;

    readonly OwnGround ground = new();
    readonly Forager forager;
    readonly Attempts attempts = new(), lootAttempts = new();
    readonly HeroWalker legs = new(Room.CanReach);
    DroppedItem? loot;
    /// <summary>The person who hit the hero, until he has hit back.</summary>
    BaseUnit? striker;

    public PlayerAutoAI(BaseUnit self) : base(self) =>
        forager = new(self, res => CheckCanGather(res) && !res!.IsLeftToOther(self) && ground.LeadsTo(res._objTransform!.Position, res.resource.gatherRange));

    public bool CheckInAuto()
    {
        if (Data.IsInAuto) ground.Spread(Self.LocalPosition);
        else
        {
            Target = striker = null;
            forager.Forget();
            ground.Forget();
        }
        return Data.IsInAuto;
    }

    public bool CheckSelfAlive() => IsLiving(Self);

    public bool CheckHaveTarget()
    {
        if (striker != null && !Quarrels.IsOwed(striker)) striker = null;
        if (Target is BaseUnit last && Foes.IsPerson(last) && last != striker && CanAttack()) Target = null;
        if (IsLiving(Target) && !Foes.IsAtPeace((BaseUnit)Target)) return true;
        Target = null;
        attempts.BeginAnew();
        // At a home, the hero fights every enemy that has come there.
        var nearest = float.BitIncrement(BuildingManager.Householder != 0 ? float.MaxValue : CHECK_ENEMY_DISTANCE);
        foreach (var unit in Data.playerUnits.GetUnits())
            if (IsTarget(unit) && !attempts.IsLeft(unit.Pid) && Vector3.Distance(Self.LocalPosition, unit.LocalPosition) is var distance && distance < nearest
                && CanGetAt(unit))
                (Target, nearest) = (unit, distance);
        if (Target == null && IsLiving(striker) && !Foes.IsAtPeace(striker!)) Target = striker;
        return Target != null;
    }

    /// <summary>"Auto" doesn't attack other people; it only hits back.</summary>
    static bool IsTarget(Unit unit) => unit is BaseUnit { CanUseRes: true, CanBeLocked: true } someone && Foes.IsFoe(unit) && !Foes.IsPerson(someone);

    bool CanGetAt(Unit unit) => unit is BaseUnit { BodyRadius: var radius } && ground.LeadsTo(unit.LocalPosition, radius + (FightManager.NormalSkill?.Range ?? 0));

    public void SetAttacker(BaseUnit attacker)
    {
        if (!Data.IsInAuto || !IsLiving(attacker)) return;
        if (Foes.IsPerson(attacker)) striker = attacker;
        else if (!IsLiving(Target)) Target = attacker;
    }

    /// <summary>Whether the hero can move. He can't for a moment during a swing, but that is no reason to give up his target.</summary>
    static bool IsFree => Data.myPlayerUnit?.State.CanMove(false) == true;

    public static bool CanMove() => FightManager.IsFreeFor(UnitState.Move);
    public static bool CanGather() => FightManager.IsFreeFor(UnitState.Gather) && GatherMgr.Instance.GatherCDTime <= 0;
    public static bool CanAttack() => FightManager.CanStrike;

    public bool CheckInAttackRange() => ReachesTarget(FightManager.NormalSkill);

    public void MoveToTarget()
    {
        if (!IsLiving(Target) || !IsFree) return;
        if (CanGetAt(Target) && attempts.IsWorthTrying(Target.Pid, Self.LocalPosition, Target.LocalPosition)) legs.StepTowards(Target.LocalPosition);
        else Target = null;
    }

    public void AttackTarget()
    {
        if (FightManager.NormalSkill is not { } skill || Target is not BaseUnit target || Data.myPlayerUnit is not { } me) return;
        FightManager.StopAndReport(me);
        FightManager.Strike(me, skill, target);
        if (target == striker) striker = null;
    }

    public bool CheckHaveLoot() => (loot = DropMgr.Instance.NearestToFetch(Self.LocalPosition, LootDistance,
        item => !lootAttempts.IsLeft(Key(item)) && ground.LeadsTo(item.loot.Position, item.Reach))) != null;

    public void MoveToLoot()
    {
        if (loot == null || !IsFree) return;
        var place = loot.loot.Position;
        if (lootAttempts.IsWorthTrying(Key(loot), Self.LocalPosition, place)) legs.StepTowards(place);
    }

    /// <summary>Tells dropped items apart. The server's own ids won't do, since items that only this client has dropped have none.</summary>
    static ulong Key(DroppedItem item) => (uint)item.GetHashCode();

    static PlayerItemManager Bag => PlayerItemManager.Instance;

    /// <summary>
    /// Whether the hero can gather the resource: he needs the tool for it, and room in his bag. He doesn't use the last slots for things that he
    /// already has plenty of, since he couldn't store them away from home.
    /// </summary>
    public static bool CheckCanGather(GatherRes? gRes) => Forager.Yields(gRes) && gRes.MayBeTaken && gRes.CanSendGatherData(showTipBubble: false, checkGotoBluePrint: false)
        && !(Bag.IsNearlyFull && Bag.HasHeapOf(gRes.resource.Row?.GatherDrop));

    public bool CheckHaveGatherRes() => forager.Choose();
    public bool CheckInGatherRange() => forager.IsInRange;
    public void ClearGatherRes() => forager.Forget();

    public void MoveToGatherRes()
    {
        if (IsFree && forager.Goal() is { } goal) legs.StepTowards(goal);
    }

    public void StartGather() => forager.Chosen?.Gather();

    /// <summary>
    /// Whether the hero may cut grass. Grass stays if it doesn't fit into the bag, so with a nearly full bag he would go on cutting for ever.
    /// </summary>
    static bool MayCutGrass => !Bag.IsNearlyFull;

    public static bool CheckHaveGrass() => MayCutGrass && CutGrassMgr.Instance.CheckHaveGrass();

    public static void CutGrass()
    {
        if (Data.myPlayerUnit is { } me && CutGrassMgr.Instance.GetCutGrassSkillCfg() is { } mowing) FightManager.Mow(me, mowing);
    }

    public void MoveToGrass()
    {
        if (!MayCutGrass || CutGrassMgr.Instance.GetCutGrassSkillCfg() is not { CutGrassRadius: var reach }) return;
        if (CutGrassMgr.Instance.NearestGrass(Self.LocalPosition, GrassDistance, patch => ground.LeadsTo(patch, reach)) is { } grass) legs.StepTowards(grass);
    }
}
