using JqClient.Engine.Plugin;

namespace JqClient.Effect;

public static class Events
{
    public delegate void CompleteEvent(object sender, object? args);
}

public interface IEffectSound
{
    void Release();
    void Stop();
    void Set3DAttributes(Vector3 position, Vector3 forward, Vector3 up);
}

/// <summary>
/// One effect or projectile: its description and its current state. Other code may refer to this record for longer than the effect lasts. Once the
/// scene object has been returned to the cache, <see cref="moveTarget"/> is null, and changing the record has no effect.
/// </summary>
public partial class EffectData
{
    public const uint EFFECT_TO_TARGET = 1, EFFECT_TO_POINT = 2;
    public const uint EFFECT_TRIGGER_PLAYER_TYPE = 1, EFFECT_TRIGGER_MONSTER_TYPE = 2, EFFECT_TRIGGER_PLAYER_BULLET_TYPE = 3,
        EFFECT_TRIGGER_PLAYER_BULLET_REDUCE_TYPE = 4, EFFECT_TRIGGER_PLAYER_Trigger_TYPE = 5, EFFECT_TRIGGER_UNIT_Trigger_TYPE = 6,
        EFFECT_TRIGGER_USER_BULLET_TYPE = 7;
    public const uint TRIGGER_ENTER = 1, TRIGGER_LEAVE = 2, TRIGGER_STAY = 3;
    public const uint EFFECT_DEFEND_ENEMY_TYPE = 1, EFFECT_ANY_VIEW = 0, EFFECT_ONLY_ME_VIEW = 1;
    public const float VIRTUAL_ACCELERATE_GRAVITY = Accelerate.PeakAtHeight, TO_LAND_Y_OFFSET = 0.2f;
    internal const uint Parabola = 2, Straight = 3;

    public uint TemplateId;
    public string? PackageUrl, SelectRes, NormalRes;
    public uint ModelSizeType = 1, TriggerHitType, effectCompleteId;
    public float startSizeMultiplier;
    public bool NoSetLayerAndTag, NoSetParticleByQuality;

    public ulong BindUnitId, OnlyUseBonePositionForeverId, CreationInstanceId;
    public uint CreationId, buffConfigId;
    public bool BindBone, StopForSkillState, IsMonsterCreation, moveCompleteBindCamera;
    /// <summary>Whether the effect may be left out if the unit has too many, and whether it counts towards that limit.</summary>
    public bool noPlayForMax, needCheckCanDestroyCount;
    public ulong ChainCasterId, ChainHurterId;
    public string? ChainCasterBone, ChainHurterBone;

    public uint type, MoveType;
    public Vector3 startPos { get; set; }
    public Vector3? targetPos { get; set; }
    public Transform? target;
    public ulong targetId;
    public bool noMove, IsToLand, IsTargetPosToLand, OnlyUseStartToEndDir;
    public Accelerate? Acc;
    public float AccHeight, TrackSpeed, Range;
    public Vector3 OffsetPt;
    public Vector3? EulerAngles;

    public List<BaseEffectTrigger>? EffectTrigger;
    public BaseEffectTrigger.EventHandler? CustomTrigger;
    public bool IsTrigger, TriggerNoDestroy, IsClientCalc, clientEnterCalc, clientLeaveCalc;
    /// <summary>Whether the effect learns of hits by trigger events, instead of looking for them in every frame.</summary>
    public bool IsNoPhyiscCheckType;
    public ulong ignoreTargetId;
    public uint effectTarget, TriggerMaxCount = 999, TriggerHits;
    public float CollisionDelay, ClientCalcRateTime, detectRadius;
    /// <summary>If this is set, the effect looks for hits in a box instead of a sphere: half the size of the box, and its rotation.</summary>
    public Vector3 detectArea;
    public Quaternion flyDirection = Quaternion.Identity;
    /// <summary>A collider that others can hit instead of the effect's unit.</summary>
    public SphereCollider? UserCollider;
    public ColliderSource? UserName;
    TimedLock hitFloor;

    public Coroutine? load;
    public bool init, LoadComplete, alreadyAddCache, noCache, loadCompleteToCache;
    public Events.CompleteEvent? LoadCompleteHandler;
    public object? loadEventArgs;
    public ParticleSystem[]? ChildParticle;
    public BaseEffectSlot? Slot;
    public BaseFaceToCamera? faceScript;
    public BaseBulletShadow? bulletShadow;
    public IEffectSound? SoundEvt;
    public uint MotionId;
    public List<IJqBehaviour> plugins = [];

    // For scripts of other worlds.
    public float curveB = -1, AlphaFadeTime, AimAlpha, CompleteAlphaFadeTime, CompleteEndAimAlpha, CompleteStartAimAlpha;
    public ulong DelayChildId;
    public bool tooBusyNoShow;
    public Vector3 endOffset;

    public bool EmptyRes => string.IsNullOrEmpty(SelectRes);

    /// <summary>For how many seconds hitting the floor shows no further effect. Setting this can only prolong that time.</summary>
    public float isHitFloorTriggerEffectTime { get => hitFloor.Left; set => hitFloor.Extend(value); }

    public void Init(Vector3 startPos, string? packageUrl, string? normalRes, bool noMove, float allTime, Vector3? targetPos,
        uint type, Transform? target)
    {
        (this.startPos, PackageUrl, NormalRes, this.noMove) = (startPos, packageUrl, normalRes, noMove);
        (this.allTime, this.targetPos, this.type, this.target) = (allTime, targetPos, type, target);
    }

    public void LoadCompleted()
    {
        if (!LoadComplete) return;
        LoadCompleteHandler?.Invoke(this, loadEventArgs);
        if (moveTarget.Alive()) ChildParticle = EffectItem.Of(moveTarget).Particles;
    }

    public EffectData Copy() => (EffectData)MemberwiseClone();

    public override string ToString() => FormattableString.Invariant(
        $" TemplateId {TemplateId} startPos {startPos} moveTarget {moveTarget} SelectRes= {SelectRes} NormalRes={NormalRes} type {type}")
        + FormattableString.Invariant($" MoveType {MoveType} noMove {noMove} AutoDestroy {NoAutoDestroy} noEmitPlay {noEmitPlay}")
        + FormattableString.Invariant($" targetPos {targetPos} allTime {allTime} moveTime {moveTime} target {target} DelayTime {delayTime}")
        + FormattableString.Invariant($" noCache {noCache} IsTrigger {IsTrigger} NoDestroy {NoDestroy} BindUnitId {BindUnitId}")
        + FormattableString.Invariant($" DelaySetCacheTime {DelaySetCacheTime} CollisionDelay {CollisionDelay}")
        + FormattableString.Invariant($" StopForSkillState {StopForSkillState} FadeOutTime {FadeOutTime} CompleteEffectOver {CompleteEffectOver}")
        + FormattableString.Invariant($" OnlyUseBonePositionForeverId {OnlyUseBonePositionForeverId} DestroyNow {destroyNow}")
        + FormattableString.Invariant($" IsClientCalc= {IsClientCalc} CreationInstanceId {CreationInstanceId}")
        + FormattableString.Invariant($" ClientCalcRateTime {ClientCalcRateTime}IsDestroy {isDestroy} Euler {EulerAngles}")
        + FormattableString.Invariant($" TriggerDestroy {TriggerNoDestroy} IsPhyiscCheckType {IsNoPhyiscCheckType}")
        + FormattableString.Invariant($" TriggerMaxCount {TriggerMaxCount} TriggerHits {TriggerHits} IsMonsterCreation {IsMonsterCreation}")
        + FormattableString.Invariant($" EffectTrigger {EffectTrigger} ChildParticle {ChildParticle} LoadComplete {LoadComplete} Range {Range}")
        + FormattableString.Invariant($" OffsetPt {OffsetPt} ModelSizeType= {ModelSizeType} isStartEffect={isPlayStartEffect} IsToLand={IsToLand}")
        + FormattableString.Invariant($" ChainHurterId={ChainHurterId} ChainCasterBone={ChainCasterBone} effectTarget= {effectTarget}")
        + FormattableString.Invariant($" ignoreTargetId={ignoreTargetId} time {Clock.Time}");
}
