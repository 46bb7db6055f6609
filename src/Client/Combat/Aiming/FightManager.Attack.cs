using System.Collections;
using JqConfig.TwoDimConfig;
using map;
using Mox.AI;
using Mox.GUI;
using Mox.Network;
using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

// The normal attack: while it is held the hero strikes the locked unit when that is in reach, and else the air.
public partial class FightManager
{
    sealed class Swinging : Singleton<Swinging>
    {
        public bool AtTheAir;
        /// <summary>When he gives up getting nearer; 0 while he stands.</summary>
        public double StrideEnds;
        public readonly OwnLegs Legs = new();
    }

    const float LongestStride = 2.2f;

    /// <summary>A swing at nobody still runs.</summary>
    public static bool IsInEmptyCastSkill { get => Swinging.Instance.AtTheAir; set => Swinging.Instance.AtTheAir = value; }

    /// <summary>In every frame.</summary>
    public static void CheckAutoLockAttack()
    {
        NoteMarked();
        if (Hero is { State.OpenNormalAttack: true } && Data.AutoFollowingUnitId == 0 && !SparesLocked) QuickMenuAttack();
    }

    public static void QuickMenuAttack()
    {
        if (Data.isInAuto) Data.SendServerToChangeAutoState();
        if (Hero is not { } me || Data.AutoFollowingUnitId != 0 || me.StateMachine.IsEventForbidden(UnitState.Skill)) return;
        if (NormalSkill is not { } skill || Data.IsSkillInCd(skill.Id) || IsInEmptyCastSkill) return;
        var mowing = CutGrassMgr.Instance.GetCutGrassSkillCfg();
        if (mowing != null && Data.IsSkillInCd(mowing.Id)) return;
        GatherMgr.Instance.ClearGatherLock();
        var hasGrass = CutGrassMgr.Instance.CheckHaveGrass();
        if (!hasGrass && mowing != null && Data.AutoCheckLockUnitId == 0 && !me.StateMachine.HasState(States.SingSkill))
        {
            if (StepToGrass(me, mowing)) return;
            EndStride(me);
            hasGrass = CutGrassMgr.Instance.TurnToGrass(me);
        }
        if (skill.CastType == 0)
        {
            if (Lockable(Data.AutoCheckLockUnitId) is { } near && Stride(me, near, me.DistanceTo(near) - skill.Range)) return;
            EndStride(me);
            StopAndReport(me);
            if (hasGrass) Mow(me, mowing!);
            Strike(me, skill, null);
        }
        else if (Data.AutoCheckLockUnitId != 0)
        {
            Data.AutoFollowingUnitId = Data.AutoCheckLockUnitId;
            Data.canCheckLockUnit = false;
        }
        else if (me.StateMachine.HasState(States.SingSkill)) return;
        else if (hasGrass)
        {
            StopAndReport(me);
            Mow(me, mowing!);
        }
        else Swing(me, skill);
    }

    /// <summary>With nobody to strike he means the grass, if some is a step or two away.</summary>
    static bool StepToGrass(PlayerUnit me, SkillConfig mowing)
    {
        const float Longest = 1.5f;
        return !GuiMgr.Instance.isOnJoystickMove && CutGrassMgr.Instance.NearestGrass(me.LocalPosition, mowing.CutGrassRadius + LongestStride) is { } patch
            && Vector3.Distance(me.LocalPosition, patch) > mowing.CutGrassRadius && GoTo(patch, Longest);
    }

    /// <summary>The swing comes with the server's answer.</summary>
    internal static void Mow(PlayerUnit me, SkillConfig mowing)
    {
        Data.UpdateSkillCd(mowing.Id);
        var (at, facing) = (me.LocalPosition, BaseUnitUtils.GetAngleYByDirection(me.Motor.FacingDirection));
        Data.SendData(new request.CutGrassReq { x = at.X, z = at.Z, angle = facing }, ClientRequestId.SCENE_START_CUT_GRASS);
    }

    /// <summary>In every frame: strikes the followed unit, and lets go of a lock that is too far away.</summary>
    public static void CheckSelectUnitDistance()
    {
        if (Hero is not { } me) return;
        if (Data.AutoFollowingUnitId != 0) Follow(me);
        else if (!me.State.OpenNormalAttack) EndStride(me);
        if (Data.AutoFollowingUnitId != 0 || Data.canCheckLockUnit) return;
        if (Lockable(Data.AutoCheckLockUnitId) is { } held && NormalSkill is { } skill && me.DistanceTo(held) <= KeepRange(skill, held)
            && !(IsInFight && Foes.IsHarmless(held) && !IsChosen(held))) return;
        if (Data.AutoCheckLockUnitId != 0) DropLock();
        Data.CanCheckLockUnit = true;
    }

    static void Follow(PlayerUnit me)
    {
        if (Lockable(Data.AutoFollowingUnitId) is not { } target || NormalSkill is not { } skill
            || me.DistanceTo(target) is var gap && gap > KeepRange(skill, target))
        {
            EndStride(me);
            DropLock();
        }
        // Staggering, he would try in every frame and report each try.
        else if (Data.IsSkillInCd(skill.Id) || me.StateMachine.IsEventForbidden(UnitState.Skill)) return;
        else if (gap <= skill.Range)
        {
            EndStride(me);
            Strike(me, skill, target);
            Data.AutoFollowingUnitId = 0;
        }
        else if (!IsInEmptyCastSkill)
        {
            if (Swinging.Instance.StrideEnds != 0 && GuiMgr.Instance.isOnJoystickMove)
            {
                EndStride(me);
                Data.AutoFollowingUnitId = 0;
                return;
            }
            var missing = gap - skill.Range;
            var isFar = missing > LongestStride && !IsChosen(target);
            if (!isFar && Stride(me, target, missing)) return;
            var nearer = IsChosen(target) ? null : FindTarget(skill.Range, choose: false);
            if (nearer == target || nearer != null && Foes.IsAtPeace(nearer)) nearer = null;
            if (isFar && nearer == null && Stride(me, target, missing)) return;
            EndStride(me);
            if (nearer != null) Data.AutoFollowingUnitId = Data.AutoCheckLockUnitId = nearer.Pid;
            else Swing(me, skill);
        }
    }

    /// <summary>He is on his way to whom he is to strike, and the player lets him. One press is enough for that.</summary>
    public static bool GoesUp => Clock.Time < Swinging.Instance.StrideEnds && !GuiMgr.Instance.isOnJoystickMove && !WindowCover.Shows;

    /// <summary>The player has something else in mind. A key that he still holds begins anew.</summary>
    internal static void StopGoingUp()
    {
        Data.AutoFollowingUnitId = 0;
        if (Hero is not { } me) return;
        me.State.OpenNormalAttack = false;
        EndStride(me);
    }

    /// <summary>He goes up to whom the ring shows: what the key means must not depend on a step more or less.</summary>
    /// <returns>False when the player steers, or there is no getting nearer.</returns>
    static bool Stride(PlayerUnit me, BaseUnit target, float missing)
    {
        const float RoundSomething = 1.5f, LongestChase = 4;
        if (missing <= 0 || GuiMgr.Instance.isOnJoystickMove) return false;
        if (missing > LongestStride || IsChosen(target)) return GoTo(target.LocalPosition, LongestChase);
        var yaw = BaseUnitUtils.GetAngleYByDirection(target.LocalPosition - me.LocalPosition);
        var goal = me.LocalPosition + Angles.Direction(yaw) * missing;
        // Nor does he follow anybody over the field's edge.
        if (Vector3.Distance(Landing(me, me.LocalPosition, goal), goal) > 0.01f) return GoTo(target.LocalPosition, RoundSomething);
        // Sneaking, he takes his time.
        if (!MayGoOn(LongestChase)) return false;
        me.State.OnMoving(yaw, Angles.Direction(yaw));
        return true;
    }

    static bool GoTo(Vector3 place, float seconds)
    {
        var legs = Swinging.Instance.Legs;
        return MayGoOn(seconds) && (legs.StepTowards(place) || legs.IsSearching);
    }

    static bool MayGoOn(float seconds)
    {
        var swinging = Swinging.Instance;
        if (swinging.StrideEnds == 0) swinging.StrideEnds = Clock.Time + seconds;
        return Clock.Time <= swinging.StrideEnds;
    }

    static void EndStride(PlayerUnit me)
    {
        if (Swinging.Instance.StrideEnds == 0) return;
        Swinging.Instance.StrideEnds = 0;
        if (!GuiMgr.Instance.isOnJoystickMove) me.State.OnMoveEnd();
    }

    static void DropLock()
    {
        Data.AutoCheckLockUnitId = 0;
        Data.IsUseSmallCheckRange = true;
        Data.CanCheckLockUnit = true;
    }

    /// <summary>Where the client fights, it hands itself the message with which the server would answer.</summary>
    internal static void Strike(PlayerUnit me, SkillConfig skill, BaseUnit? target)
    {
        Data.UpdateSkillCd(skill.Id);
        if (Data.IsInPvpRaid) ActAndAsk(me, skill, target, hotkey: 0);
        else Data.pushDelegate.OnSyncUseTargetSkill(
            new S2C_syncUseTargetSkill { sourceId = (long)me.Pid, targetId = (long)(target?.Pid ?? 0), skillId = (int)skill.Id });
    }

    static void Swing(PlayerUnit me, SkillConfig skill)
    {
        IsInEmptyCastSkill = true;
        StopAndReport(me);
        if (!Data.IsInPvpRaid) me.StateMachine.RemoveState(States.Sneak);
        else if (me.StateMachine.HasState(States.Sneak)) me.StateMachine.SendToServerRaiseEvent(UnitState.Fight);
        me.lockTargetId = 0;
        if (Data.IsInPvpRaid) DoActionState(me.Pid, skill.Id, me.LocalEulerAngles, me.LocalPosition, false, false, 0, false, false);
        else ClientCastSkill(me.Pid, skill.Id, me.LocalEulerAngles, me.LocalPosition, false, false, 0, false, false);
        Start(DelayCancelInCastSkill(skill.Cooldown));
    }

    public static void StopAndReport(BaseUnit me)
    {
        me.State.MoveTweenRate = 0;
        me.ForceStopUnitMove();
        me.TellPlace();
    }

    public static IEnumerator DelayCancelInCastSkill(float animTime)
    {
        yield return new IdleForSeconds(animTime);
        IsInEmptyCastSkill = false;
    }
}
