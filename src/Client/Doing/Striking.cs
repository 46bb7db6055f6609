using JqConfig.TwoDimConfig;
using static Mox.Engine.FightManager;

namespace Mox.Engine;

/// <summary>
/// The attack button: he goes up to whom the ring shows and strikes. With nobody there he mows the grass, or strikes the air.
/// One press is enough for that; while the button is held he goes on.
/// </summary>
sealed class Striking : Activity
{
    /// <summary>Seconds for which a press waits until he is ready, so that none is lost to a stroke that is just ending.</summary>
    const double Patience = 0.22;
    /// <summary>Seconds for which he tries to get nearer.</summary>
    const float LongestChase = 4, LongestWayToGrass = 1.5f;

    OwnLegs legs = new();
    double waitsUntil;
    bool wasIdle;

    /// <summary>Whom he goes up to and strikes next; 0 for nobody.</summary>
    public ulong Followed { get; set; }
    public bool IsOnHisWay { get; private set; }

    static GameDataMgr Data => GameDataMgr.Instance;
    bool IsMeant => IsAttackHeld || Clock.UnscaledTime < waitsUntil;

    /// <summary>The stick walks him between the strokes of a held attack. It turns him back from one whom he only goes up to.</summary>
    public override bool GoesWithWalking => IsMeant;

    public void Press(PlayerUnit hero) => (waitsUntil, wasIdle) = (Clock.UnscaledTime + Patience, !hero.State.InSkill());

    public override bool Step(PlayerUnit hero)
    {
        if (SparesLocked || NormalSkill is not { } skill) return false;
        if (IsMeant) Chain(hero);
        if (Followed == 0) Attack(hero, skill);
        if (Followed != 0) Follow(hero, skill);
        // The press has got its stroke.
        if (wasIdle && hero.State.InSkill()) waitsUntil = 0;
        return IsMeant || IsOnHisWay;
    }

    /// <summary>A press during a stroke calls the next one of the row, if somebody is near.</summary>
    static void Chain(PlayerUnit hero)
    {
        if (!hero.State.InSkill() || hero.State.CanUseSKill() || Data.GetPlayerUnit(Data.AutoCheckLockUnitId) is not { IsDead: false } target) return;
        if (CheckInNormalSkillRange(target.LocalPosition, target.BodyRadius + 1)) CheckSkillState(0, hero.State, target.LocalPosition, 0);
    }

    void Attack(PlayerUnit hero, SkillConfig skill)
    {
        if (hero.StateMachine.IsEventForbidden(UnitState.Skill) || Data.IsSkillInCd(skill.Id) || IsInEmptyCastSkill) return;
        var (grass, mowing) = (CutGrassMgr.Instance, CutGrassMgr.Instance.GetCutGrassSkillCfg());
        if (mowing != null && Data.IsSkillInCd(mowing.Id)) return;
        var locked = Lockable(Data.AutoCheckLockUnitId);
        if (locked != null && skill.CastType != 0)
        {
            (Followed, Data.canCheckLockUnit) = (locked.Pid, false);
            return;
        }
        if (locked != null ? GoUp(hero, locked, skill) : mowing != null && GoToGrass(hero, mowing)) return;
        Halt(hero);
        var mows = mowing != null && (grass.CheckHaveGrass() || locked == null && grass.TurnToGrass(hero));
        if (skill.CastType != 0 && !mows)
        {
            Swing(hero, skill);
            return;
        }
        StopAndReport(hero);
        if (mows) Mow(hero, mowing!);
        if (skill.CastType == 0) Strike(hero, skill, null);
    }

    void Follow(PlayerUnit hero, SkillConfig skill)
    {
        if (Lockable(Followed) is not { } target || hero.DistanceTo(target) is var gap && gap > KeepRange(skill, target))
        {
            Halt(hero);
            DropLock();
        }
        // Staggering, he would try in every frame and report each try.
        else if (Data.IsSkillInCd(skill.Id) || hero.StateMachine.IsEventForbidden(UnitState.Skill)) return;
        else if (gap <= skill.Range)
        {
            Halt(hero);
            Strike(hero, skill, target);
            Followed = 0;
        }
        else if (!IsInEmptyCastSkill) Approach(hero, skill, target, isFar: gap > skill.Range + LongestStride && !IsChosen(target));
    }

    /// <summary>Somebody in reach is struck before he goes far, unless the player chose the other.</summary>
    void Approach(PlayerUnit hero, SkillConfig skill, BaseUnit target, bool isFar)
    {
        if (!isFar && GoUp(hero, target, skill)) return;
        var nearer = IsChosen(target) ? null : FindTarget(skill.Range, choose: false);
        if (nearer != null && nearer != target && !Foes.IsAtPeace(nearer)) Followed = Data.AutoCheckLockUnitId = nearer.Pid;
        else if (!isFar || !GoUp(hero, target, skill))
        {
            Halt(hero);
            Swing(hero, skill);
        }
    }

    /// <returns>False when he is there, is steered, or can't get nearer.</returns>
    bool GoUp(PlayerUnit hero, BaseUnit target, SkillConfig skill) =>
        hero.DistanceTo(target) > skill.Range && GoTo(target.LocalPosition, LongestChase);

    /// <summary>With nobody to strike he means the grass, if some is a step or two away.</summary>
    bool GoToGrass(PlayerUnit hero, SkillConfig mowing) => !CutGrassMgr.Instance.CheckHaveGrass()
        && CutGrassMgr.Instance.NearestGrass(hero.LocalPosition, mowing.CutGrassRadius + LongestStride) is { } patch
        && Vector3.Distance(hero.LocalPosition, patch) > mowing.CutGrassRadius && GoTo(patch, LongestWayToGrass);

    bool GoTo(Vector3 place, float seconds) => IsOnHisWay = !Doing.IsSteered && legs.GetsNearer(place, seconds);

    void Halt(PlayerUnit hero)
    {
        if (hero.State.IsMove && !Doing.IsSteered) hero.State.OnMoveEnd();
        IsOnHisWay = false;
        legs = new OwnLegs();
    }
}
