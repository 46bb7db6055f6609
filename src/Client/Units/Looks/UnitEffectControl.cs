namespace Mox.Manager.Unit;

/// <summary>What a hit does to a unit's looks: a flash and, for the player's hero, an afterimage.</summary>
public class UnitEffectControl(BaseUnit unit)
{
    const float ShortestHurt = 0.1f;

    public NormalFlashEffect? NormalFlashEffect;
    public HurtAnimationeEffect? hurtAnimationEffect;
    public readonly EnterFightTips enterFightTips = new();
    /// <summary>The length of the hurt action; -1 until it is known.</summary>
    float hurtTime = -1;

    public virtual void OnStart() { }
    public void InitReset() { }
    public void PlayerRouteTipsComplete() { }

    /// <summary>Called after every load of a model. Drops what was created for the last model.</summary>
    public void InitOnUnitLoadComplete()
    {
        ClearHurtEffectColor();
        OnRemove();
        NormalFlashEffect = null;
        if (unit.ModelCfg is not { NoShowFlash: false } row) return;
        NormalFlashEffect = new NormalFlashEffect { rimPower = row.FlashRimPower != 0 ? row.FlashRimPower : GameConfig.HurtShaderRimPower };
        NormalFlashEffect.Init(unit.MainRenderers);
        if (unit.MainRenderers.Count == 0 && !row.IsEmptyAction) LogUtils.Warn($"{row.Model} can't flash when it's hit: its ModelSlot lists no renderers");
        if (!row.IsHurtBlur) return;
        hurtAnimationEffect = new HurtAnimationeEffect();
        CoroutineMgr.Instance.StartCoroutine(hurtAnimationEffect.Init(unit));
    }

    public void ShowFlash()
    {
        if (!unit.CanUseRes || unit.ModelCfg is not { NoShowFlash: false }) return;
        NormalFlashEffect?.PlayHurtEffect();
        if (hurtAnimationEffect == null || !unit.State.IsMe || unit.IsRideOn || unit.transformationState) return;
        if (hurtTime < 0) hurtTime = unit.AnimationControl.GetAnimationTime(HurtAnimationeEffect.HurtAction);
        if (hurtTime == 0) hurtTime = ShortestHurt;
        hurtAnimationEffect.StartEffect(hurtTime, GameConfig.HurtBlurSpaceTime);
    }

    public void ClearHurtEffectColor() => NormalFlashEffect?.ClearHurtEffectColor();

    public virtual void OnUpdate(float deltaTime)
    {
        if (NormalFlashEffect is { init: true } flash) flash.OnUpdate(deltaTime);
        hurtAnimationEffect?.OnUpdate();
        enterFightTips.OnUpdate();
    }

    public virtual void OnRemove()
    {
        hurtAnimationEffect?.Destroy();
        hurtAnimationEffect = null;
    }
}
