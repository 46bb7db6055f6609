using ZrServerScriptBase;
using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

// How a unit casts a skill: the action begins at once, and the hit follows when its time comes. Where players fight each other, the server decides
// about hits.
public partial class FightManager
{
    internal const uint FlyingAttack = 2;
    /// <summary>An enemy's attack is sped up by this factor, so that it ends a little before his next one may begin.</summary>
    const float EnemyHaste = 1.2f;

    /// <summary>The unit, if it is in the scene and alive. NPCs are left out, since they don't fight.</summary>
    static BaseUnit? Fighter(ulong unitId) => Data.playerUnits[unitId] is BaseUnit { IsDead: false } unit ? unit : null;

    static Coroutine Start(IEnumerator task) => CoroutineMgr.Instance.StartCoroutine(task);

    /// <summary>Casts the skill completely, including its hit, aimed at the unit's <see cref="BaseUnit.lockTargetId"/>.</summary>
    internal static void ClientCastSkill(ulong unitId, uint skillconfigId, Vector3 rotate, Vector3 location, bool isAttackTarget, uint hotKey, bool noChangeDir)
    {
        if (Data.IsInPvpRaid || Fighter(unitId) is not { StateMachine: var states } unit) return;
        if (states.IsEventForbidden(UnitState.Skill) || SkillConfig.GetConfig(skillconfigId) is not { } skill) return;
        // A hero who attacks gives up the short protection that he gets on arriving.
        if (unit.State.IsMe && LoginOpenPanelsManager.IsSheltered) LoginOpenPanelsManager.Instance.EndShelter();
        // A creature aims its heavy attack at the spot where its victim is standing now.
        if (skill.MarkRadius > 0) location = (skill.CastType == 0 ? unit : Fighter(unit.lockTargetId) ?? unit).LocalPosition;
        // The last cast may still be running, and its end must not end this one. If the hero has changed his weapon in the meantime, the new one
        // appears now.
        CoroutineMgr.Instance.CancelCoroutine(unit.castEndCo);
        states.RemoveState(States.CastSkill);
        var cast = StartAction(unit, skill, rotate, location, isAttackTarget, hotKey, noChangeDir);
        states.RaiseEvent(UnitState.Skill);
        unit.castEndCo = Start(DelayRemoveSkillState(cast.ActionTime, unit));
        if (unit.ClientData.Type == EntityType.Enemy && !states.HasState(States.FightS)) states.RaiseEvent(UnitState.Fight);
        unit.delayAttackEffectiveCo = Start(DelayAttackEffective(getEffectiveTime(unit, skill), unitId, unit.lockTargetId, skill.Id));
    }

    /// <summary>Plays the unit's action for the skill, and starts the skill's cool-down. This doesn't hurt anyone.</summary>
    internal static void DoActionState(ulong unitId, uint skillconfigId, Vector3 rotate, Vector3 location, bool isAttackTarget, uint hotKey, bool noChangeDir)
    {
        if (Fighter(unitId) is not { } unit || SkillConfig.GetConfig(skillconfigId) is not { } skill) return;
        StartAction(unit, skill, rotate, location, isAttackTarget, hotKey, noChangeDir);
        // The server decides who is hurt by the shot, but this client has to show it.
        if ((Data.IsInPvpRaid || unit.IsLedByServer) && skill.AttackType == FlyingAttack) SendOff(unit, skill);
    }

    static CastActionStateData StartAction(BaseUnit unit, SkillConfig skill, Vector3 rotate, Vector3 location, bool isAttackTarget, uint hotKey,
        bool noChangeDir)
    {
        var cast = getActionStateData(unit, hotKey, skill);
        cast.position = location;
        // An attack on an area hurts everyone there, but the player's hero still faces the unit that the player wants to attack.
        cast.TargetId = unit.lockTargetId == 0 && unit.State.IsMe ? CurrentTarget.Intended : unit.lockTargetId;
        if (!noChangeDir) cast.UserEulerAngles = rotate;
        if (unit.State.CanIdle() && !CheckCanUseSkillInMove(skill))
        {
            unit.State.ForceSetPos(location, rotate.Y);
            if (cast.stopSkillMove) unit.State.StopSkillMove();
        }
        cast.serverPushSkill = true;
        unit.UpdateSkillCd(skill.Id);
        NoteSwing(unit);
        unit.CastActionState(cast, isAttackTarget);
        unit.Motor.SetMoveData(null);
        if (AimsFreely && IsMyNormalSkill(skill.Id) && Data.GetPlayerUnit(CurrentTarget.Aim) is { } aimed) Retarget(aimed);
        GameDataMgr.LockEnemyModelTempLock = false;
        return cast;
    }

    /// <summary>Describes the action for a cast. A hero's cast and an enemy's normal attack are stretched to the length of their cool-down.</summary>
    public static CastActionStateData getActionStateData(BaseUnit unit, uint hotKey, SkillConfig skillcfg)
    {
        var cast = CastOf(skillcfg, unit.Pid, hotKey);
        if (unit.ClientData.Type == EntityType.Enemy && EnemyConfig.GetConfig(unit.ClientData.SubType) is { } enemy && enemy.CommonAttack == skillcfg.Id)
        {
            var clip = unit.AnimationControl.GetAnimationTime(ActionTypes.NormalAttack) is > 0 and var length ? length : 1;
            (cast.StateData.EffectIds, cast.StateData.EffectTimes) = (enemy.EffectId, enemy.EffectDelayTime);
            cast.StateData.ActionTime = clip;
            cast.attackSpeed = skillcfg.Cooldown > 0 ? clip / skillcfg.Cooldown * EnemyHaste : 0;
            LockFor(cast, skillcfg.Cooldown);
        }
        else if (unit is PlayerUnit { userHeroData: { } hero })
        {
            cast.attackSpeed = hero.GetCurSkillSpeed(skillcfg.Id);
            LockFor(cast, hero.GetCurSkillCoolDownTime(skillcfg.Id));
            if (hero.TempWeaponItemId != 0) hero.ResetWeaponMeshRender(unit.Pid, false);
            unit.ChangeIdleActionAnim(skillcfg.AttackIdlebattle != 0 ? skillcfg.AttackIdlebattle : ActionTypes.Idle);
        }
        return cast;
    }

    static void LockFor(CastActionStateData cast, float seconds) =>
        cast.ActionTime = cast.NoSkillTime = cast.StateData.NoMoveTime = cast.StateData.NoSkillTime = cast.StateData.NoBreakTime = seconds;

    /// <summary>Starts the attack, and returns the number of seconds until it hits. A shot is fired here, and hits when it arrives.</summary>
    public static float getEffectiveTime(BaseUnit unit, SkillConfig skillcfg)
    {
        if (skillcfg.AttackType != FlyingAttack) return skillcfg.ActionHurtTime;
        var release = SendOff(unit, skillcfg);
        return skillcfg.FlySpeed > 0 && Data.GetPlayerUnit(unit.lockTargetId) is { } target
            ? release + Vector3.Distance(unit.LocalPosition, target.LocalPosition) / skillcfg.FlySpeed
            : skillcfg.ActionHurtTime;
    }

    static float SendOff(BaseUnit unit, SkillConfig skill)
    {
        var release = skill.EffectTimes is [var first, ..] ? first : 0;
        Start(DelayCastRemoteAttack(release, unit.Pid, unit.lockTargetId, skill.Id));
        return release;
    }

    public static IEnumerator DelayAttackEffective(float delayTime, ulong casterId, ulong targetId, uint skillId)
    {
        yield return new IdleForSeconds(delayTime);
        if (Data.GetPlayerUnit(casterId) is not { } caster) yield break;
        var target = targetId == 0 ? null : (IDestructibleUnit?)Data.GetPlayerUnit(targetId) ?? FurnitureAndBuildingMgr.Instance.GetBuilding((long)targetId);
        // For the hero's own attacks, the distance was checked when he started them.
        if (!caster.State.IsMe && target is BaseUnit victim && SkillConfig.GetConfig(skillId) is { } skill && !Finds(caster, victim, skill)) target = null;
        if (!caster.IsDead) ServerScriptMgr.DoAction($"{ServerScriptMgr.HurtScript}{skillId}", caster, target, skillId);
        caster.StateMachine.RemoveState(States.Sneak);
        caster.StateMachine.HasLostBlow = false;
    }

    static bool Finds(BaseUnit caster, BaseUnit victim, SkillConfig skill) => HurtRule.Finds(
        skill, caster.DistanceTo(victim), MarkOf(caster, skill) is { } mark ? BaseUnitUtils.GetXZDistance(mark, victim.LocalPosition) : null);

    /// <summary>The centre of the area that a creature attacks with this cast; null if it attacks a particular unit, wherever that has gone.</summary>
    static Vector3? MarkOf(BaseUnit caster, SkillConfig skill) => skill.MarkRadius > 0 ? caster.State.ActionStateData?.position : null;

    /// <summary>
    /// Completes all attacks that are already under way, by the hero and his enemies, in the right order. Only needed where this client resolves the
    /// fights. Otherwise a player could escape a hit, or lose one, by opening the map or leaving.
    /// </summary>
    internal static void LandBlows()
    {
        foreach (var unit in Data.playerUnits.GetUnits().OfType<BaseUnit>().OrderBy(static unit => IdleForSeconds.LeftOf(unit.delayAttackEffectiveCo)).ToArray())
        {
            // An earlier hit may have interrupted this attack.
            if (unit.delayAttackEffectiveCo is not CoroutineMgr.CoroutineInternal { Ready: false } blow) continue;
            CoroutineMgr.Instance.CancelCoroutine(blow);
            blow.Enumerator.MoveNext();
        }
    }

    public static IEnumerator DelayRemoveSkillState(float delayTime, BaseUnit unit)
    {
        yield return new IdleForSeconds(delayTime);
        if (!unit.IsDestroy) unit.StateMachine.RemoveState(States.CastSkill);
    }

    public static IEnumerator DelayCastRemoteAttack(float delayTime, ulong casterId, ulong targetId, uint skillId)
    {
        yield return new IdleForSeconds(delayTime);
        if (Data.GetPlayerUnit(casterId) is not { } caster || SkillConfig.GetConfig(skillId) is not { } skill) yield break;
        Vector3 offset = EffectConfig.GetConfig(skill.FlyEffect)?.StartOffset ?? default;
        var start = offset != Vector3.Zero && caster.ModelBox.OrNull() is { } model ? model.Transform.ToWorld(offset) : caster.LocalPosition;
        var mark = MarkOf(caster, skill);
        var end = mark ?? Data.GetPlayerUnit(targetId)?.LocalPosition ?? start + Angles.Direction(caster.LocalEulerAngles.Y) * skill.FlySpeed * skill.FlyLimit;
        PlaySkillSampleEffect(casterId, mark == null ? targetId : 0, skillId, start, end);
    }

    /// <summary>How many seconds the unit takes to react. This takes longer if the target is far away.</summary>
    public static float CalDullTime(Vector3 aimPos, Vector3 startPos, float dullTime)
    {
        const float Near = 5, SecondsPerMetre = 0.2f;
        return dullTime + Math.Max(0, Vector3.Distance(aimPos, startPos) - Near) * SecondsPerMetre;
    }
}
