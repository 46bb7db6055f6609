using Mox.Projectors;

namespace Mox.Units;

// The rings on the ground under a targeted unit. They are created when first needed, and after that only shown and hidden.
public partial class BaseUnit
{
    const uint PlainRing = 53700039;

    public EffectData? ClickShiledEffectData, ClickEffectData1;
    /// <summary>Shows how far an observed unit can attack; scripts set the radius.</summary>
    public ProjectorManager? observeRange;
    public float observenormalAttackRange;
    bool ringIsOfPeace;

    public override void ShowClickEffect(bool isShow)
    {
        if (IsDestroy) return;
        if (!IsPlaying(ClickShiledEffectData))
        {
            var isWild = ClientData.Type == EntityType.Enemy && EnemyConfig.GetConfig(ClientData.SubType) is { Camp: 0 };
            ClickShiledEffectData = PlayRing(isWild ? EffectConfig.SelectedEnemyCampEffect : EffectConfig.SelectedOurCampEffect);
            SetClickShiledEffectSize();
        }
        if (isShow && ringIsOfPeace != Foes.IsAtPeace(this))
        {
            ringIsOfPeace = !ringIsOfPeace;
            EffectMgr.Instance.StopEffectAndSetCache(ClickEffectData1);
            ClickEffectData1 = null;
        }
        if (!IsPlaying(ClickEffectData1))
        {
            var isFoe = !ringIsOfPeace && ClientData.Camp != Data.myPlayerUnit?.ClientData.Camp;
            ClickEffectData1 = PlayRing(isFoe ? EffectConfig.SelectedEnemyCampEffect1 : EffectConfig.SelectedOurCampEffect1);
        }
        ShowRing(ClickShiledEffectData, isShow);
        ShowRing(ClickEffectData1, isShow);
    }

    /// <summary>Shows or hides the ring of a unit that can't be fought.</summary>
    protected void ShowPlainRing(bool isShow, float size)
    {
        if (IsDestroy) return;
        if (!IsPlaying(ClickShiledEffectData)) (ClickShiledEffectData = PlayRing(PlainRing))?.LocalScale *= size;
        ShowRing(ClickShiledEffectData, isShow);
    }

    static bool IsPlaying(EffectData? ring) => ring is { IsDestroy: false, DestroyNow: false };

    EffectData? PlayRing(uint effectId) => EffectMgr.Instance.PlayEffectsForUnitId(Pid, effectId, Vector3.Zero, false, 0, 0);

    static void ShowRing(EffectData? ring, bool show)
    {
        ring?.StartsHidden = !show;
        ring?.ShowEffect(show);
    }

    public void SetClickShiledEffect(uint effectid)
    {
        Replace(ref ClickShiledEffectData, effectid);
        SetClickShiledEffectSize();
    }

    public void SetClickEffect1(uint effectid) => Replace(ref ClickEffectData1, effectid);

    static void Replace(ref EffectData? ring, uint effectId)
    {
        EffectMgr.Instance.StopEffectAndSetCache(ring);
        ring = EffectMgr.Instance.PlayEffects(effectId, Vector3.Zero);
    }

    public void SetClickShiledEffectSize()
    {
        if (ClickShiledEffectData is not { } ring || ring.startSizeMultiplier == ColliderRadius) return;
        ring.startSizeMultiplier = ColliderRadius;
        ring.Slot?.SetParticleScale();
    }

    public void ShowObserveEffect(bool isShow)
    {
        if (IsDestroy) return;
        if (observeRange == null)
        {
            observeRange = new ProjectorManager($"observeRange{Pid}");
            observeRange.Target!.Transform.SetParent(PlayerObj, keepWorld: false);
            observeRange.Target.Transform.LocalPosition = new Vector3(0, ProjectorManager.StillHeight, 0);
            observeRange.SetProjector(ProjectorManager.StillRing);
        }
        if (isShow) ResetObserveSize(observenormalAttackRange);
        observeRange.SetProjectorState(isShow);
    }

    public void ResetObserveSize(float range) => observeRange?.SetProjectorScale(range, range, false);
}
