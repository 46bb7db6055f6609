using System.Globalization;
using JqClient.Effect;

namespace Mox.Effect;

/// <summary>What an effect does to the look of its unit, and how that is undone.</summary>
static class UnitLooks
{
    public static void Begin(EffectData data, EffectConfig row, BaseUnit unit)
    {
        // TODO SetUnitAlphaBehaviour.Init: row.UserAlphaSet, into data.plugins
        // TODO BaseUnit.OpenOrCloseRenderAnimation, BaseUnit.RemoveMaterial, BaseUnit.AddMaterial
        if (row.MotionBlur.Length > 0) StartAfterimages(data, row, unit);
    }

    public static void End(EffectData data, EffectConfig row, BaseUnit? unit)
    {
        if (data.MotionId != 0) ModleMotionBlurBakeMesh.Instance.StopEffect(data.MotionId);
        if (unit == null) return;
        // TODO BaseUnit.SwitchToNormalShader, BaseUnit.RemoveMaterial, BaseUnit.OpenOrCloseRenderAnimation
        EffectSlot.Animate(unit, row.AnimationName, play: false);
    }

    public static void SetVisibleHiddens(EffectData effect)
    {
        // TODO BaseUnit.SwitchToAlphaShader: the two hidden effects
    }

    /// <summary>The row says: seconds between two images, alpha lost in a frame, "#rrggbb", alpha, a number that nobody reads, the mode.</summary>
    static void StartAfterimages(EffectData data, EffectConfig row, BaseUnit unit)
    {
        if (row.MotionBlur is not [var interval, var fade, var color, var alpha, _, .. var rest]) return;
        var mode = rest is [var given, ..] ? Number(given) : 1;
        if (unit.IsRideOn || !unit.CanUseRes || unit.ModelSlot is not { } slot || !(mode == 1 || mode == 2 && data.moveTarget != null)) return;
        if (mode == 1 && !slot.body.Alive())
        {
            LogUtils.Error("这个模型的modelslot的body为空", unit.ModelCfg?.Model);
            return;
        }
        // Not what he carries, which has no pose, nor the clothes that he does not wear.
        var body = unit.MainRenderers.FindAll(renderer => renderer is SkinnedRenderer { ActiveAndEnabled: true });
        data.MotionId = ModleMotionBlurBakeMesh.Instance.StartEffect(body,
            row.Time, Number(interval), Number(fade), BaseUnitUtils.CreateColor(color).WithAlpha(Number(alpha)), 0);
    }

    internal static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
