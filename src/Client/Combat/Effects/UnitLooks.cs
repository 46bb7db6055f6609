namespace Mox.Effect;

/// <summary>How an effect changes the look of its unit, and how that is undone.</summary>
static class UnitLooks
{
    public static void Begin(EffectData data, EffectConfig row, BaseUnit unit)
    {
        if (row.UserAlphaSet is [var fade, var alpha, .. var end])
            data.plugins.Add(new SetUnitAlphaBehaviour(fade, alpha, end is [var last, _, ..] ? last : 0, end is [_, var to, ..] ? to : 0, unit.Pid, data.allTime));
        if (unit.CanUseRes)
        {
            if (!string.IsNullOrEmpty(row.RenderAniName)) unit.OpenOrCloseRenderAnimation(row.RenderAniName, true, row.IsMainRender, row.MaterialIndex);
            if (!string.IsNullOrEmpty(row.DeletMaterial)) unit.RemoveMaterialByName(row.DeletMaterial, null, row.IsMainRender, row.MaterialIndex);
            if (!string.IsNullOrEmpty(row.AddMaterial)) CoroutineMgr.Instance.StartCoroutine(unit.AddMaterial(row));
        }
        if (row.MotionBlur.Length > 0) StartAfterimages(data, row, unit);
    }

    public static void End(EffectData data, EffectConfig row, BaseUnit? unit)
    {
        if (data.MotionId != 0) ModleMotionBlurBakeMesh.Instance.StopEffect(data.MotionId);
        if (unit == null) return;
        var addsMaterial = !string.IsNullOrEmpty(row.AddMaterial);
        // If another effect that added the same material is still playing, the material stays on the unit.
        if (!addsMaterial || IsLast(unit, row, static (a, b) => a.AddMaterial == b.AddMaterial))
        {
            if (row.IsDeletMaterial && addsMaterial)
                unit.RemoveMaterialByName(BaseUnit.AddedMaterialName(row), null, row.IsMainRender, row.MaterialIndex);
            if (row.DeleteMainMaterial) Restore(unit);
        }
        if (!string.IsNullOrEmpty(row.RenderAniName) && IsLast(unit, row, static (a, b) => a.RenderAniName == b.RenderAniName))
            unit.OpenOrCloseRenderAnimation(row.RenderAniName, false, row.IsMainRender, row.MaterialIndex);
        // Only effects that made the unit transparent make it opaque again at their end, not every puff of dust.
        if (row.UserAlphaSet.Length > 0 || Hides(data)) MakeOpaque(unit);
        EffectSlot.Animate(unit, row.AnimationName, play: false);
    }

    /// <summary>
    /// Call this when an effect that has made the unit transparent ends, or when the unit dies, since its death then decides how the body fades.
    /// </summary>
    public static void MakeOpaque(BaseUnit unit)
    {
        if (!unit.EffectSwitchAlplaShader) return;
        unit.EffectSwitchAlplaShader = false;
        Restore(unit);
        if (!unit.IsDead) unit.CheckHitCollider(true, true);
        unit.HideOrShowAllRender(true, controlShadow: true, force: true);
    }

    static bool IsLast(BaseUnit unit, EffectConfig row, Func<EffectConfig, EffectConfig, bool> doSame)
    {
        foreach (var effect in unit.EffectList)
            if (effect.HasActed && EffectConfig.GetConfig(effect.TemplateId) is { } other && doSame(row, other)) return false;
        return true;
    }

    public static void SetVisibleHiddens(EffectData effect)
    {
        if (!Hides(effect) || effect.CompleteEffectOver || BaseEffectMgr.UnitOf(effect.BindUnitId) is not BaseUnit { CanUseRes: true, IsDead: false } unit) return;
        unit.MakeTransparent();
        var shows = !unit.State.Invisible;
        unit.HideOrShowAllRender(shows, controlShadow: true, force: false);
        unit.CheckHitCollider(shows, true);
        unit.SetModelAlpha(shows ? 0.5f : 0);
    }

    static bool Hides(EffectData effect) =>
        effect.TemplateId != 0 && (effect.TemplateId == EffectConfig.HiddenEffect || effect.TemplateId == EffectConfig.EnemyHiddenEffect);

    static void Restore(BaseUnit unit)
    {
        unit.SwitchToNormalShader();
        unit.RenewXRay();
    }

    /// <summary>
    /// Starts the afterimages described in the row. Its values are: the seconds between two images, the alpha that an image loses per frame, the
    /// colour as "#rrggbb", the alpha, an unused number, and the mode.
    /// </summary>
    static void StartAfterimages(EffectData data, EffectConfig row, BaseUnit unit)
    {
        if (row.MotionBlur is not [var interval, var fade, var color, var alpha, _, .. var rest]) return;
        var mode = rest is [var given, ..] ? Number(given) : 1;
        if (unit.IsRideOn || !unit.CanUseRes || unit.ModelSlot is not { } slot || !(mode == 1 || mode == 2 && data.moveTarget != null)) return;
        if (mode == 1 && !slot.body.Alive())
        {
            LogUtils.Error($"{unit.ModelCfg?.Model} can't leave afterimages: its ModelSlot names no 'body'");
            return;
        }
        // Only the body leaves afterimages, since objects that the unit carries have no pose, and clothes that it isn't wearing are hidden.
        var body = unit.MainRenderers.FindAll(renderer => renderer is SkinnedRenderer { ActiveAndEnabled: true });
        data.MotionId = ModleMotionBlurBakeMesh.Instance.StartEffect(body,
            row.Time, Number(interval), Number(fade), BaseUnitUtils.CreateColor(color).WithAlpha(Number(alpha)), 0);
    }

    internal static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
