namespace Mox.Engine;

// Whether the player's hero can use a skill now. If so, these checks turn him to his aim and stop him; the caller then casts the skill, as UseSkill
// does.
public partial class FightManager
{
    /// <summary>The area type of a skill that works around its caster. The player doesn't have to aim it, but has to confirm it.</summary>
    const uint AroundCaster = 99;
    /// <summary>How many seconds after a positive answer the hero can't use another skill, and can't walk.</summary>
    const float SkillPause = 0.4f, StandPause = 0.2f;

    internal static bool NeedsTarget(SkillConfig skill) => skill.CastType is 1 or 3;
    static bool IsAimed(SkillConfig skill) => skill.SelectAreaType != 0;
    static bool IsMyNormalSkill(uint skillId) => CheckMySkillIsNormalSkill(skillId, Data.myId);
    static bool AimsFreely => GameDataMgr.openAutoGetEnemyModel == GameDataMgr.OPENAUTOGETENEMYMODEL_FREE;

    /// <summary>Whether the skill may be cast. If the skill has to be aimed, this is called twice, and the first call only shows its marker.</summary>
    internal static bool CheckSkill(uint skillId, ClientState state, Vector3 aim, uint hotkey, bool noSetAim, uint cardId)
    {
        if (cardId == 0 && state.Unit.ClientData.IsEventForbidden((uint)UnitState.Skill))
        {
            if (skillId != 0) state.Unit.ClientData.ShowConflictEventMessage((int)UnitState.Skill);
            return false;
        }
        var skill = SkillConfig.GetConfig(skillId);
        if (skill != null && IsMyNormalSkill(skillId) && !CheckSetLockId(CurrentTarget.Aim))
        {
            CurrentTarget.Aim = 0;
            return false;
        }
        var allowed = cardId != 0 && state.CanUseCard() || state.CanUseSKill() || skill is { ForceCast: true } && state.CanUseSKillNoCheckTime();
        return allowed && CheckSendSkill(skillId, state, aim, hotkey, noSetAim, cardId);
    }

    internal static bool CheckSendSkill(uint skillId, ClientState state, Vector3 aim, uint hotkey, bool noSetAim, uint cardId)
    {
        if (SkillConfig.GetConfig(skillId) is not { } skill) return false;
        if (Data.IsSkillInCd(skillId))
        {
            LogUtils.Debug("still cooling down: skill", skillId);
            return false;
        }
        var takesMarker = !noSetAim && skill.SelectAreaType is not (0 or AroundCaster) && !IsMyNormalSkill(skillId);
        if (takesMarker && Data.SkillMouseWorldPosition != Vector3.Zero) aim = Data.SkillMouseWorldPosition;
        if (NeedsTarget(skill) && Data.GetPlayerUnit(CurrentTarget.Chosen) is { IsDestroy: false } target) aim = target.LocalPosition;
        return SendServerCastSkill(state.Unit.Pid, skillId, aim, hotkey, noSetAim, cardId);
    }

    /// <summary>
    /// Decides whether the player's hero may cast the skill. If so, turns him to his aim and stops him. Despite its name, this sends nothing.
    /// </summary>
    internal static bool SendServerCastSkill(ulong casterId, uint skillId, Vector3 aim, uint hotkey, bool noSetAim, uint cardId)
    {
        if (SkillConfig.GetConfig(skillId) is not { } skill || Data.myPlayerUnit is not { } me) return false;
        if (!CheckCastingSkill(skillId, aim, casterId)) return false;
        var ownsMarker = IsAimed(skill) && !CheckMySkillIsNormalSkill(skillId, casterId);
        if (ownsMarker && CurrentSkillCircle != 0 && CurrentSkillCircle != skillId) CancelSelectSkill();
        if (CurrentSkillCircle == 0 && !noSetAim && IsAimed(skill))
        {
            PrepareMarkers(skill, cardId);
            return false;
        }
        if (aim == Vector3.Zero) aim = me.LocalPosition;
        if (!CheckCastSkillRange(skillId, aim, out _, cardId))
        {
            CancelSelectSkill();
            LogUtils.Debug("too far away: skill", skillId, "aim", aim);
            return false;
        }
        ChangeDirectionForActionState(casterId, skillId, !skill.ChangeDir);
        if (ownsMarker && CurrentSkillCircle != 0) CancelSelectSkill();
        CheckNoMoveSkill(skillId);
        LogUtils.Debug("AskUseSkill hotkey", hotkey, "skillId", skillId, "aim", aim, Clock.Time, "LocalEulerAngles", me.LocalEulerAngles,
            CurrentTarget.Aim, "MouseClickTargetId", CurrentTarget.Chosen);

        if (NeedsTarget(skill) && CurrentTarget.Chosen == 0)
        {
            // The hero has no target yet: this press only chooses one, and the next press will be aimed at it.
            CurrentTarget.AimAt(FindTarget(GameConfig.SelectRange)?.Pid ?? 0);
            return false;
        }
        me.State.NoSkillTime = SkillPause;
        return true;
    }

    /// <summary>Whether the aim is within the skill's range.</summary>
    /// <param name="isMoveToCast">Always false: the hero doesn't walk nearer by himself.</param>
    public static bool CheckCastSkillRange(uint skillId, Vector3 aim, out bool isMoveToCast, uint cardId)
    {
        isMoveToCast = false;
        if (SkillConfig.GetConfig(skillId) is not { } skill || Data.myPlayerUnit is not { } me) return false;
        // Moving the finger out of the aiming ring cancels the skill.
        if (IsAimed(skill) && Data.currentDirMagnitude > 1) return false;
        var range = GetSkillRange(skill.Range, skillId, me.Pid);
        if (skill.SelectAreaType == AroundCaster || range <= 0) return true;

        var isNormal = IsMyNormalSkill(skillId);
        var distance = BaseUnitUtils.Round(Vector3.Distance(me.LocalPosition, aim), 2);
        if (isNormal && Data.GetPlayerUnit(CurrentTarget.Aim) is { } target) distance -= target.BodyRadius;
        if (distance <= range) return true;

        if (AimsFreely && isNormal) CurrentTarget.Aim = 0;
        else if (me.ClientData.Speed <= 0) GuiUtils.ShowMessage(MessageConfig.NoCastSkillAim);
        return false;
    }

    public static bool CheckMySkillIsNormalSkill(uint skillId, ulong casterId) => Data.GetPlayerUnit(casterId)?.ClientData switch
    {
        { Type: EntityType.Player, job: not 0 and var job } =>
            JobConfig.GetConfig(job) is { } row && JobStateConfig.GetConfig(row.JobStateID)?.NormalSkill.AsSpan().Contains(skillId) == true,
        { Type: EntityType.Enemy, SubType: var kind } => EnemyConfig.GetConfig(kind)?.CommonAttack == skillId,
        _ => false,
    };

    /// <summary>Whether the unit may become the target of the normal attack. A healer can only target wounded units.</summary>
    public static bool CheckSetLockId(ulong pid) =>
        Data.GetPlayerUnit(pid) is not { } unit || !AimsFreely || !Data.IsPlayerYiShi() || unit.ClientData.Hp < unit.ClientData.MaxHp;

    public static bool CheckCanUseSkillInMove(uint skillId) => SkillConfig.GetConfig(skillId) is { } skill && CheckCanUseSkillInMove(skill);
    public static bool CheckCanUseSkillInMove(SkillConfig cfg) => cfg.NoMoveTime <= 0;

    public static void CheckNoMoveSkill(uint stateId)
    {
        if (SkillConfig.GetConfig(stateId) is not { NoMoveTime: > 0 } || Data.myPlayerUnit is not { } me) return;
        me.State.NoMoveTime = StandPause;
        me.State.PlayerEnterIdle();
    }

    /// <summary>Turns the player's hero towards the stick's direction, the marker, or his target.</summary>
    public static void ChangeDirectionForActionState(ulong casterId, uint stateId, bool noChangeMouseDir)
    {
        if (noChangeMouseDir || Data.GetPlayerUnit(casterId) is not { State.IsMe: true } me) return;
        var skill = SkillConfig.GetConfig(stateId);
        var angles = me.LocalEulerAngles;
        if (skill is { KeyChangeDir: true })
        {
            me.Motor.FacingDirection = me.State.KeyDownDirection;
            angles = new Vector3(0, BaseUnitUtils.GetAngleYByDirection(me.State.KeyDownDirection), 0);
        }
        else if (CurrentSkillCircle != 0 && CurrentSkillCircle == stateId) angles = Data.skillMouseDirection;
        else if (Data.GetPlayerUnit(CurrentTarget.Aim) is { } target) angles = Facing(me, target) ?? angles;

        if (angles == me.LocalEulerAngles) return;
        if (skill is not { RotationCrossFade: true }) me.LocalEulerAngles = angles;
        me.Motor.FacingDirection = BaseUnitUtils.GetVectorByAngleY(angles.Y);
    }

    static Vector3? Facing(BaseUnit unit, BaseUnit target) =>
        (target.LocalPosition - unit.LocalPosition) with { Y = 0 } is var way && way != Vector3.Zero ? new Vector3(0, Angles.Heading(way), 0) : null;

    // The fight code calls these checks, but the game has no rules for them, so they neither change nor forbid anything.
    public static float GetSkillRange(float range, uint skillId, ulong unitId) => range;
    public static bool CheckCastingSkill(uint skillId, Vector3 aim, ulong casterId) => true;
    public static bool CheckRequireSkill(uint stateId, bool showMessage) => true;
    public static void CheckChangeBaseSkill() { }
}
