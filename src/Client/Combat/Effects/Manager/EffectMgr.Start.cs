namespace Mox.Engine;

// What happens when an effect starts after its delay, and the effects that it starts in turn.
public sealed partial class EffectMgr
{
    internal override void StartEffect(EffectData data)
    {
        data.isPlayStartEffect = true;
        if (RowOf(data) is not { } row) return;
        var unit = UnitOf(data.BindUnitId);
        var isOrphan = unit?.IsDead ?? (data.BindUnitId != 0 && !string.IsNullOrEmpty(row.BindBone));
        if (isOrphan && !row.DeathOnPlay || data.noEmitPlay)
        {
            data.DestroyNow = true;
            data.ShowEffect(false);
            return;
        }
        data.HasActed = true;
        data.ShowEffect(!data.StartsHidden);
        if (data.EulerAngles is { } euler) data.LocalEuler = euler;
        if (row.OnlyUseBonePositionForever) data.OnlyUseBonePositionForeverId = data.BindUnitId;
        picture.Begin(data, row);
        if (unit != null)
        {
            CloseUnitEffects(unit, row, data);
            data.Slot?.OnStart();
            if (row.OnlyUseBonePosition && !string.IsNullOrEmpty(row.BindBone)) LeaveFromBone(data, row, unit);
            UnitLooks.Begin(data, row, unit);
        }
        StartAsset(data, row);
        if (data.targetPos is { } goal && data.detectArea != Vector3.Zero) data.flyDirection = Angles.Look(goal - data.startPos, Vector3.UnitY);
        SetChildEffectAndPlay(data);
    }

    static void StartAsset(EffectData data, EffectConfig row)
    {
        data.Slot?.SetDirection();
        if (data.targetPos is { } goal) data.faceScript?.Aim(data.startPos, goal);
        data.Slot?.SetFadeInAndPlay(row.AnimationScaleTime);
        data.Slot?.SetFadeOut();
        data.Slot?.RandomShow();
        if (data.moveTarget?.GetComponent<EffectItem>()?.Sound is not { } sound) return;
        data.SoundEvt = sound;
        sound.Play(data.moveTarget.Transform.Position);
    }

    void CloseUnitEffects(BaseUnit unit, EffectConfig row, EffectData closer)
    {
        if (row.CloseUnitEffects.Length == 0) return;
        foreach (var other in unit.EffectList.ToArray())
        {
            if (other == closer || Array.IndexOf(row.CloseUnitEffects, other.TemplateId) < 0) continue;
            if (other.NoAutoDestroy) StopEffectAndSetCache(other);
            else if (other is { FadeOutTime: > 0, DelaySetCacheTime: > 0 }) other.IsDestroy = true;
            else other.DestroyNow = true;
            unit.EffectList.Remove(other);
        }
    }

    /// <summary>The bone that the effect flies from may have moved during the delay, so the flight begins at the bone's current position.</summary>
    static void LeaveFromBone(EffectData data, EffectConfig row, BaseUnit unit)
    {
        UnitUtils.SetBindBone(data, unit, row.BindBone, row, Vector3.Zero, Vector3.Zero);
        Vector3 goal, euler;
        if (data is { OnlyUseStartToEndDir: true, noMove: false, targetPos: { } end })
            (goal, euler) = (end, Angles.ToEuler(Angles.Look(end - data.startPos, Vector3.UnitY)));
        else if (data.EulerAngles is { } given)
            (goal, euler) = (data.startPos + Vector3.Transform(Vector3.UnitZ, Angles.FromEuler(given)) * data.Range, given);
        else return;
        data.targetPos = data.IsTargetPosToLand ? goal + Vector3.UnitY * EffectData.TO_LAND_Y_OFFSET : goal;
        if (data.faceScript == null) data.LocalEuler = euler;
    }

    internal void SetChildEffectAndPlay(EffectData data)
    {
        if (RowOf(data) is not { } row) return;
        for (var i = 0; i < Math.Min(row.DelayEffectTime.Length, row.DelayEffectId.Length); i++)
            PlayChildEffect(data, row.DelayEffectTime[i], EffectConfig.GetConfig(row.DelayEffectId[i]));
        BaseUnitUtils.GetArrayElement(row.DelayEffect, out var delays, out var ids);
        for (var i = 0; i < ids?.Length; i++)
        {
            if (ids[i] == 0) LogUtils.Error($"the table Effect, row {row.Id}: 'DelayEffect' must list times and effects, such as 0.5,1001;1,1002, not '{row.DelayEffect}'");
            else PlayChildEffect(data, delays![i], EffectConfig.GetConfig(ids[i]));
        }
    }

    internal void PlayChildEffect(EffectData data, float delayTime, EffectConfig? newcfg) => PlayChild(data, delayTime, newcfg, data.effectTarget);

    internal override EffectData? PlaySoundMapEffect(EffectData data, float delayTime, uint effectId) =>
        PlayChild(data, delayTime, EffectConfig.GetConfig(effectId), effectTarget: 0);

    /// <summary>Plays an effect that another effect has started. Both hit the same targets and belong to the same buff or creation.</summary>
    EffectData? PlayChild(EffectData parent, float delay, EffectConfig? row, uint effectTarget)
    {
        if (row == null || CreateAt(row.Id, parent.LocalPosition, 0, parent.BindUnitId) is not { } child) return null;
        (child.CreationId, child.CreationInstanceId, child.IsMonsterCreation) = (parent.CreationId, parent.CreationInstanceId, parent.IsMonsterCreation);
        (child.IsClientCalc, child.ClientCalcRateTime, child.CollisionDelay) = (parent.IsClientCalc, parent.ClientCalcRateTime, parent.CollisionDelay);
        (child.IsNoPhyiscCheckType, child.detectRadius, child.detectArea) = (parent.IsNoPhyiscCheckType, parent.detectRadius, parent.detectArea);
        (child.buffConfigId, child.effectTarget) = (parent.buffConfigId, effectTarget);
        child.SetDelayTime(delay);
        if (row.MovingSoundOn) (child.targetPos, child.noMove) = (parent.targetPos ?? child.startPos, parent.noMove);
        if (PlayBound(child) == null) return null;
        if (child.buffConfigId != 0 && child.BindUnitId != 0) FightManager.InsertBuffEffect(child.buffConfigId, child.BindUnitId, child);
        if (child.CreationInstanceId != 0) Data.AddCreationUnit(child.CreationInstanceId, child);
        return child;
    }
}
