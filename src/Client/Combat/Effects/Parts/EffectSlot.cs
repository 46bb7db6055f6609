namespace Mox.Effect;

/// <summary>Sits on an effect's template. When the effect starts, it may play an animation on the other effects of its unit.</summary>
public class EffectSlot : BaseEffectSlot
{
    public override void OnStart()
    {
        base.OnStart();
        if (EffectConfig.GetConfig(effectData.TemplateId) is { } row && BaseEffectMgr.UnitOf(effectData.BindUnitId) is { } unit)
            Animate(unit, row.AnimationName, play: true);
    }

    internal static void Animate(Unit unit, string? clip, bool play)
    {
        if (string.IsNullOrEmpty(clip)) return;
        foreach (var effect in unit.EffectList)
        {
            if (effect.Slot?.animationControl.OrNull() is not { } player) continue;
            if (Array.IndexOf(EffectConfig.GetConfig(effect.TemplateId)?.AnimateableName ?? [], clip) < 0) continue;
            if (play) player.Play(clip);
            else player.Stop(clip);
        }
    }
}
