namespace Mox.Engine;

// Whom the own hero attacks: the one the game locks on by itself, and the one the player chose.
public partial class FightManager
{
    internal static BaseUnit? Lockable(ulong pid) => Data.GetPlayerUnit(pid) is { CanUseRes: true, CanBeLocked: true } unit ? unit : null;

    /// <summary>False when that skill would fall short of the locked unit.</summary>
    public static bool ReachesLocked(uint skillId)
    {
        if (Hero is not { } me || SkillConfig.GetConfig(skillId) is not { Range: > 0 } skill || Lockable(Data.AutoCheckLockUnitId) is not { IsDead: false } locked) return true;
        return (NeedsTarget(skill) ? Vector3.Distance(me.LocalPosition, locked.LocalPosition) : me.DistanceTo(locked)) <= skill.Range;
    }

    static void AimAt(ulong pid) => Data.MouseClickTargetId = Data.AutoSkillAimId = pid;

    /// <summary>The best one around the hero, by the player's settings.</summary>
    internal static BaseUnit? FindTarget(float range, bool choose) => Data.myPlayerUnit is not { } me ? null : Data.ChangeLockTarget(
        me.LocalPosition, range, GameDataMgr.normalAttackMode == GameDataMgr.NORMALATTACKMODE_PLAYER, 0,
        GameDataMgr.normalAttackMode == GameDataMgr.NORMALATTACKMODE_PLAYERFIRST, CheckHpFirst(), noSetMouseClick: !choose, inListB: false);

    sealed class Marked : Singleton<Marked>
    {
        public ulong Pid, Quarrel;
        public double Since;
    }

    static void NoteMarked()
    {
        var marked = Marked.Instance;
        if (marked.Pid != Data.AutoCheckLockUnitId) (marked.Pid, marked.Since) = (Data.AutoCheckLockUnitId, Clock.Time);
    }

    /// <summary>
    /// A press of the attack button begins a quarrel with somebody at peace only if the player can have seen that he is meant:
    /// one more press at a foe who has just fallen doesn't.
    /// </summary>
    static void NoteWhoIsMeant()
    {
        const float Seen = 0.5f;
        var marked = Marked.Instance;
        NoteMarked();
        marked.Quarrel = Clock.Time - marked.Since > Seen || marked.Pid == Data.MouseClickTargetId ? marked.Pid : 0;
    }

    /// <summary>The lock has gone on to somebody who is at peace with the hero, and whom the player hasn't meant.</summary>
    public static bool SparesLocked =>
        Data.AutoCheckLockUnitId != Marked.Instance.Quarrel && Lockable(Data.AutoCheckLockUnitId) is { } locked && Foes.IsAtPeace(locked);

    /// <summary>Who strikes at the hero from close by comes first, then other foes, then the hunt; people who are at peace with him come last.</summary>
    internal static int TurnOf(BaseUnit unit)
    {
        if (Foes.IsHarmless(unit)) return Foes.IsAtPeace(unit) ? 3 : 2;
        return unit.lockTargetId == Data.myId && IsInReach(unit) ? 0 : 1;
    }

    public static bool CheckHpFirst() => GameDataMgr.selectTargetModel == GameDataMgr.SELECT_TARGETMODEL_HP;

    /// <summary>At least as far as he reaches with a stride: else a shot would burst just before somebody and do him nothing.</summary>
    static float LockRange(SkillConfig skill) => Math.Max(skill.Range + LongestStride, Data.GetCheckEnemyRange());

    internal static bool IsChosen(BaseUnit unit) => unit.Pid == Data.MouseClickTargetId;

    /// <summary>Whom the player chose stays locked as far as he can choose, and a little beyond.</summary>
    internal static float KeepRange(SkillConfig skill, BaseUnit unit) => IsChosen(unit) ? Math.Max(LockRange(skill), GameConfig.SelectRange + 1) : LockRange(skill);

    /// <param name="useSelectRange">As far as a lock is kept, not only as far as the weapon reaches.</param>
    public static BaseUnit? GetAttackTarget(bool useSelectRange, bool setAutoSkillId)
    {
        if (NormalSkill is not { } skill) return null;
        var inReachOnly = !useSelectRange && (GameDataMgr.lockEnemyModel != 0 || AimsFreely);
        var target = FindTarget(inReachOnly ? skill.Range : LockRange(skill), choose: false);
        if (target != null && setAutoSkillId) AimAt(target.Pid);
        return target;
    }

    public static bool CheckInNormalSkillRange(Vector3 aim, float radius) =>
        NormalSkill is { } skill && Data.myPlayerUnit is { } me && skill.Range >= Reach.To(me.LocalPosition, aim, radius);

    /// <summary>The own hero's normal attack gets as far as that unit.</summary>
    internal static bool IsInReach(BaseUnit unit) => CheckInNormalSkillRange(unit.LocalPosition, unit.BodyRadius);

    /// <summary>With each blow: a player who got away is given up, and a player in reach goes before a creature.</summary>
    static void Retarget(BaseUnit aimed)
    {
        var kind = aimed.ClientData.Type;
        var gotAway = kind == EntityType.Player && !IsInReach(aimed);
        if (!gotAway && kind != EntityType.Enemy) return;
        var best = GetAttackTarget(false, false);
        if (best == null || gotAway || best.ClientData.Type == EntityType.Player) AimAt(best?.Pid ?? 0);
    }

    /// <summary>In every frame.</summary>
    public static void AutoCheckLockUnit()
    {
        if (Hero == null || !Data.CanCheckLockUnit) return;
        var best = GetAttackTarget(true, false);
        if (best != null)
        {
            Data.IsUseSmallCheckRange = false;
            // A friend who was chosen for a bout would else be next when this foe has fallen.
            if (!IsChosen(best) && Data.GetPlayerUnit(Data.MouseClickTargetId) is { } chosen && IsFriend(chosen)) Data.MouseClickTargetId = 0;
        }
        Data.AutoCheckLockUnitId = best?.Pid ?? 0;
    }

    /// <summary>In every frame: a blow turns along with its target.</summary>
    public static void SetMyFaceToLockAim()
    {
        if (Data.GetPlayerUnit(Data.AutoCheckLockUnitId) is not { CanUseRes: true, IsDead: false } target || Hero is not { } me) return;
        if (me.State.CanChangeDirection(false) && Facing(me, target) is { } angles) me.SetFacing(angles);
    }

    public static void AutoGetUnitLock(bool useSkillRange)
    {
        if (NormalSkill is not { } skill) return;
        if (FindTarget(useSkillRange ? skill.Range : GameConfig.SelectRange, choose: false) is { } found && CheckSetLockId(found.Pid)) AimAt(found.Pid);
    }

    /// <summary>Chooses one that was not chosen lately.</summary>
    public static void GetChangeTarget()
    {
        if (NormalSkill == null || Data.myPlayerUnit is not { } me) return;
        var next = Data.ChangeLockTarget(me.LocalPosition, GameConfig.SelectRange, GameDataMgr.autoGetMode == GameDataMgr.AUTOGETMODE_PLAYER, 0,
            playerFirst: false, CheckHpFirst(), noSetMouseClick: false, inListB: true);
        if (next != null && next.Pid != Data.AutoSkillAimId) Data.AutoSkillAimId = 0;
    }

    static bool IsFriend(BaseUnit unit) => Data.myPlayerUnit is { } me && unit != me && Teams.AreFriends(TeamOf(me), TeamOf(unit));

    /// <summary>The lock takes a friend only when the player has chosen him.</summary>
    internal static bool SparesFriend(BaseUnit unit) => !IsChosen(unit) && IsFriend(unit);

    /// <summary>A pet counts as its owner.</summary>
    public static bool IsInSameTeam(BaseUnit a, BaseUnit b) => TeamOf(a) == TeamOf(b);

    static uint TeamOf(BaseUnit unit) => (Data.GetPlayerUnit(unit.ClientData.OwnerId) ?? unit).ClientData.TeamId;

    /// <summary>Whether a tap chooses a unit.</summary>
    public static bool CheckCanOnHitUnit() => !Data.isObserve;

    /// <summary>The player has chosen him: ring and attack go to him, and stay while he is near.</summary>
    public static void CheckSelectUnit(BaseUnit unit)
    {
        Data.MouseClickTargetId = unit.Pid;
        if (!IsChosen(unit) || Lockable(unit.Pid) == null || GameDataMgr.IsUntouchable(unit)) return;
        Data.AutoFollowingUnitId = 0;
        Data.canCheckLockUnit = false;
        Data.AutoCheckLockUnitId = unit.Pid;
    }
}
