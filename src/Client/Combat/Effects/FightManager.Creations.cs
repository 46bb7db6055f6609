namespace Mox.Engine;

// What skills put into the scene ("creations"): objects that fly away from their creator, or that stay and affect any unit that touches them.
public partial class FightManager
{
    // Values of the column Orbit, which says how a creation moves. With any other value the creation stays where it starts.
    const uint FliesAhead = 1, FollowsCreator = 4, Homes = 7;

    public static void PlayCreation(SceneCreationInfo serverInfo)
    {
        var info = new CreationInfo();
        info.Init(serverInfo);
        if (CreationRow(info) is not { } row) return;
        info.effectId = row.FixPositionEffect;
        if (info.range == 0) info.range = row.Time * row.FlySpeed;
        var way = info.endPos - info.position;
        if (!EffectData.IsZero(way)) (info.rotate, info.range) = (Angles.ToEuler(Angles.Look(way, Vector3.UnitY)), way.Length());
        if (row.Orbit is FliesAhead or Homes) PlayCreationEffect(info);
        else PlayStandingCreation(info, row);
        PlayCreationChildren(info, row);
    }

    static CreationConfig? CreationRow(CreationInfo info)
    {
        var row = CreationConfig.GetConfig(info.creationId);
        if (row == null) LogUtils.Debug($"CreationConfig not exist[id:{info.creationId}].");
        return row;
    }

    static void PlayStandingCreation(CreationInfo info, CreationConfig row)
    {
        if (EffectMgr.Instance.CreateCreationEffects(info.parentId, info.effectId, info.position, false, row.Time, 0) is not { } effect) return;
        var creator = BaseEffectMgr.UnitOf(info.parentId);
        if (!Launch(effect, info, row, creator) || row.Orbit != FollowsCreator || creator is not { IsDestroy: false }) return;
        effect.Attach(creator.PlayerObj, Vector3.Zero, Vector3.Zero);
        // The effect counts as attached to a bone, so that it is detached before its creator's body is removed.
        effect.noMove = effect.BindBone = true;
    }

    static void PlayCreationChildren(CreationInfo info, CreationConfig row)
    {
        if (row.ClientChildEffectId.Length == 0) return;
        var child = info.Clone();
        child.time = row.ClientChildEffectTime;
        for (var i = 0; i < row.ClientChildEffectId.Length; i++)
        {
            child.effectId = row.ClientChildEffectId[i];
            child.rotate.Y += At(row.ClientChildEffectAngle, i) ?? 0;
            child.delayTime = At(row.ClientChildEffectDelayTime, i) ?? 0;
            (child.offsetPt, child.endPointOffset) = (At(row.ClientChildEffectOffset, i), At(row.ClientChildEffectEndOffset, i));
            PlayCreationEffect(child);
        }

        static T? At<T>(T[] list, int i) where T : struct => i < list.Length ? list[i] : null;
    }

    /// <summary>Plays a flying creation. It flies straight ahead to the end of its range, or follows its target.</summary>
    public static EffectData? PlayCreationEffect(CreationInfo info)
    {
        if (info.effectId == 0 || EffectConfig.GetConfig(info.effectId) is not { } look || CreationRow(info) is not { } row) return null;
        var creator = BaseEffectMgr.UnitOf(info.parentId);
        var (start, end, range) = PathOf(info, creator is { CanUseRes: true } ? UnitUtils.NameToBone(look.BindBone, creator) : null);
        var effect = EffectMgr.Instance.CreateEffectData(
            look.Id, start, info.time, EffectData.EFFECT_TO_POINT, end, EffectData.Straight, 0, row.Id, info.parentId)!;
        (effect.OnlyUseStartToEndDir, effect.effectCompleteId, effect.OffsetPt) = (true, info.delayEffectId, info.offsetPt ?? Vector3.Zero);
        (effect.Range, effect.noMove) = (range, range == 0);
        if (!look.NotUseUserRotation) effect.EulerAngles = info.rotate;
        if (info.delayTime > 0) effect.SetDelayTime(info.delayTime);
        // The skill was interrupted before its creation appeared.
        if (creator is { State.BaseActionStateData: null } && info.skillId != 0 && !row.NoBreakAction) effect.noEmitPlay = true;
        if (BaseEffectMgr.UnitOf(info.targetId) is { } target)
        {
            (effect.type, effect.targetPos) = (EffectData.EFFECT_TO_TARGET, target.UpBodyPosition);
            effect.target = target.ModelSlot?.upbody.OrNull() ?? target.PlayerObj;
            if (row is { Orbit: Homes, FlySpeed: > 0 }) (effect.TrackSpeed, effect.targetId) = (row.FlySpeed, info.targetId);
        }
        Launch(effect, info, row, creator);
        return effect;
    }

    static (Vector3 Start, Vector3 End, float Range) PathOf(CreationInfo info, Transform? bone)
    {
        var turn = Angles.FromEuler(info.rotate);
        var ahead = Vector3.Transform(Vector3.UnitZ * info.range, turn);
        var start = info.position + Vector3.Transform(info.offsetPt ?? Vector3.Zero, turn);
        var end = start + ahead + Vector3.Transform(info.endPointOffset ?? Vector3.Zero, turn);
        if (bone == null) return (start, end, info.range);
        if (info.offsetPt != null) end = info.position + ahead;
        start = bone.ToWorld(info.offsetPt ?? Vector3.Zero);
        return (start, end, Vector3.Distance(start, end));
    }

    static bool Launch(EffectData effect, CreationInfo info, CreationConfig row, BaseUnit? creator)
    {
        (effect.clientEnterCalc, effect.clientLeaveCalc) = (info.ClientEnter, info.ClientLeave);
        if (info.ignoreTarget) effect.ignoreTargetId = info.targetId;
        SetCreationTriggerData(info.id, row, creator, effect);
        if (EffectMgr.Instance.PlayEffectData(effect) == null) return false;
        creator?.ClientData.AddSkillToCreationId(info.skillId, info.id);
        creator?.ClientData.AddConfigToCreationId(row.Id, info.id);
        Data.AddCreationUnit(info.id, effect);
        return true;
    }

    /// <summary>Lets the creation hit what it touches. Other players' clients report the hits of their own creations.</summary>
    public static void SetCreationTriggerData(ulong id, CreationConfig creationCfg, BaseUnit? unit, EffectData effect)
    {
        (effect.CreationId, effect.CreationInstanceId) = (creationCfg.Id, id);
        (effect.CollisionDelay, effect.ClientCalcRateTime) = (0, creationCfg.TriggerIntervalTime);
        if (unit is { ClientData.Type: not EntityType.Player }) effect.IsMonsterCreation = true;
        if (unit is { ClientData.Type: not EntityType.Player } or { State.IsMe: true }) effect.IsClientCalc = creationCfg.IsClientCollide;
        (effect.TriggerNoDestroy, effect.effectTarget) = (creationCfg.TriggerNoDestroy, creationCfg.EffectTarget);
        if (creationCfg.TriggerNumber != 0) effect.TriggerMaxCount = creationCfg.TriggerNumber;
        Vector3 area = creationCfg.DetectArea;
        effect.detectRadius = creationCfg.DetectRadius;
        if (area != Vector3.Zero) effect.detectArea = area;
        else if (creationCfg.DetectRadius == 0 && effect.IsClientCalc) effect.IsNoPhyiscCheckType = true;
    }

    /// <summary>When the last effect of a creation ends, the creation is over. Its creator and the units that it has hit then forget it.</summary>
    internal static void ForgetCreationEffect(EffectData effect)
    {
        var id = effect.CreationInstanceId;
        if (Data.RemoveCreationEffect(id, effect)) return;
        foreach (var unit in Data.playerUnits.GetUnits())
            if (unit.CreationHits.Remove(id)) unit.CreationHitIntervalTimes.Remove(id);
        if (BaseEffectMgr.UnitOf(effect.BindUnitId)?.ClientData is not { } creator) return;
        creator.RemoveConfigToCreationId(id);
        foreach (var (skill, instance) in creator.skillToCreationDict)
            if (instance == id) creator.skillToCreationDict.Remove(skill);
    }

    /// <summary>Shows a skill's projectile. It does no damage itself; the damage follows once its flight time is over.</summary>
    public static void PlaySkillSampleEffect(ulong casterId, ulong targetId, uint skillId, Vector3 startPos, Vector3 endpos)
    {
        if (SkillConfig.GetConfig(skillId) is not { } skill) return;
        var (shot, speed, rise) = BaseEffectMgr.UnitOf(casterId) is EnemyUnit { enemyConfig: { FlyEffect: not 0 } own }
            ? (own.FlyEffect, own.FlySpeed, own.FlyHeightRate)
            : (skill.FlyEffect, skill.FlySpeed, skill.FlyHeightRate);
        var (effects, distance) = (EffectMgr.Instance, Vector3.Distance(startPos, endpos));
        if (shot == 0 || speed <= 0 || distance == 0)
        {
            effects.PlayEffectsForUnitId(casterId, skill.FixPositionEffect, endpos, false, 0, 0);
            return;
        }
        var effect = effects.CreateEffectData(
            shot, startPos, distance / speed, EffectData.EFFECT_TO_POINT, endpos, EffectData.Parabola, rise * distance, 0, casterId);
        if (effect == null) return;
        (effect.targetId, effect.effectCompleteId) = (targetId, skill.FixPositionEffect);
        if (BaseEffectMgr.UnitOf(targetId) is { } target)
        {
            var aim = target.ClientData.Type is EntityType.Player or EntityType.Robot ? target.ModelSlot?.body : target.ModelSlot?.upbody;
            (effect.type, effect.target) = (EffectData.EFFECT_TO_TARGET, aim.OrNull() ?? target.PlayerObj);
        }
        effects.PlayEffectData(effect);
    }
}
