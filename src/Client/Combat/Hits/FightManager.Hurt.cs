namespace Mox.Engine;

// How a hit looks and sounds. By the time this runs, the handlers of the server's messages have changed the hit points and shown the damage.
public partial class FightManager
{
    /// <summary>The type of a hit that does extra damage because it surprised its victim.</summary>
    internal const byte HeavyBlow = 1;

    public static void Hurt(ulong hitId, ulong casterId, uint hurtTemplate, int hpChange, byte type)
    {
        if (Data.IsReviewPkg) return;
        if (Data.GetPlayerUnit(hitId) is not { } victim)
        {
            LogUtils.Warn($"unit {hitId} has been hit, but it isn't in the scene");
            return;
        }
        if (CheckShowBeAttackEffect(casterId, hitId) && victim.CanUseRes)
        {
            victim.TellHud("OnBeAttacked");
            victim.effectControl.ShowFlash();
        }
        if (hurtTemplate == 0 || HurtEffectConfig.GetConfig(hurtTemplate) is not { } row || !victim.CanUseRes) return;
        if (Data.GetPlayerUnit(casterId) is { CanUseRes: true } attacker)
        {
            if (row.NoDeadFlyTime > 0) victim.State.NoDeadFlyTime = row.NoDeadFlyTime;
            if (row.StiffId == 0 && MayFlinch(victim))
            {
                LogUtils.Debug("unit.ModelCfg.HasCommonHurtAction   1");
                victim.AnimationControl.CheckClientIdleHurtAction(true);
            }
            HurtEffect(victim, attacker, hurtTemplate, type, hpChange);
            LeaveBuff(victim, casterId, hurtTemplate);
            (victim.AttackedId, victim.AttackHurtId) = (casterId, hurtTemplate);
        }
        if (row.TargetActionDTime > 0 && !victim.isBoss) victim.AddHurtPause(row.TargetActionDTime, true, row.TargetActionDSpeed);
    }

    static bool MayFlinch(BaseUnit unit)
    {
        if (unit.ModelCfg is not { HasCommonHurtAction: true } || unit.State.InHurt() || unit.State.ActionStateData != null) return false;
        return unit.ClientData.Type != EntityType.Player
            || !unit.StateMachine.HasState(UnitStateConfig.TwoDimRow.GatherS) && !unit.StateMachine.HasState(UnitStateConfig.TwoDimRow.CastSkill);
    }

    /// <summary>Whether the victim flashes. It doesn't when its own side has hit it: its owner, its pet or a unit that it has summoned.</summary>
    public static bool CheckShowBeAttackEffect(ulong casterId, ulong hiterId)
    {
        var attacker = Data.GetPlayerUnit(casterId);
        if (Data.GetPlayerUnit(hiterId) is not { } victim) return attacker != null;
        return attacker == null || Responsible(attacker) != Responsible(victim);

        ulong Responsible(BaseUnit unit) => (unit.ClientData.OwnerId == 0 ? unit : Data.GetPlayerUnit(unit.ClientData.OwnerId) ?? unit).Pid;
    }

    public static void HurtEffect(BaseUnit unit, BaseUnit? casterUnit, uint hurtTemplate, byte type, int hpChange)
    {
        if (!unit.CanUseRes || hurtTemplate == 0) return;
        if (unit.ClientData.Hp <= 0)
        {
            // A killing hit shows no blood of its own, so the sound of the blood is missing too. This sound tells the player that he has hit.
            AudioManager.Instance.PlayPlaced(CommonAudioConstants.HIT, unit.PlayerObj);
            return;
        }
        if (hpChange != 0)
        {
            ShowBlood(unit, casterUnit, HurtEffectConfig.GetConfig(hurtTemplate)?.EffectId);
            ShowBlood(unit, casterUnit, type == HeavyBlow ? unit.ModelCfg?.BloodCritEffect : unit.ModelCfg?.BloodNormalEffect);
        }
        unit.AnimationControl.PlayAnimationAudio(ActionTypes.Flinch, casterUnit?.SoundKey ?? "0");
        if (casterUnit?.Pid == Data.myId) AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.ATTACK);
    }

    public static void ShowBlood(BaseUnit unit, BaseUnit? casterUnit, uint[]? effectIds)
    {
        if (effectIds is not { Length: > 0 }) return;
        var wound = WoundOf(unit);
        var at = wound == Vector3.Zero ? unit.LocalPosition : unit.PlayerObj.ToWorld(wound);
        // The blood of the player's hero flies away from the attacker.
        var turn = unit.State.IsMe && casterUnit is { CanUseRes: true }
            ? casterUnit.LocalEulerAngles - unit.LocalEulerAngles + new Vector3(0, 180, 0)
            : Vector3.Zero;
        foreach (var id in effectIds) PlayOnVictim(unit, id, at, turn: turn);
        unit.State.NoPlayHurtEffectTime = unit.ModelCfg?.ShowBloodInterval ?? 0;
    }

    static Vector3 WoundOf(BaseUnit unit) => (unit.ModelCfg as Config.GeneralModelData)?.EffectCoordinate ?? default;

    /// <summary>Plays an effect on the victim, unless it already has too many effects.</summary>
    static void PlayOnVictim(BaseUnit unit, uint effectId, Vector3 at, Vector3 offset = default, Vector3 turn = default) =>
        EffectMgr.Instance.PlayOnVictim(unit, effectId, at, offset, turn);
}
