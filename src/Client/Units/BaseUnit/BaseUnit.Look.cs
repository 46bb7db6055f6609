namespace Mox.Units;

public partial class BaseUnit
{
    /// <summary>The materials that each renderer had after loading. Every change of look is undone with these.</summary>
    readonly Dictionary<Renderer, Material[]> normalShaders = [];

    public void RecordShader()
    {
        if (ModelSlot is not { rendererList.Count: > 0 }) return;
        normalShaders.Clear();
        foreach (var renderer in ModelSlot.rendererList)
        {
            if (renderer.Alive()) AddRenderPart(renderer);
            else LogUtils.Warn($"{this}: the ModelSlot of its model ({GeneralModelId} in the table GeneralModel) lists a renderer that doesn't exist");
        }
    }

    /// <summary>Records the renderer's materials. From now on they belong to this unit, and aren't shared with others of the same model.</summary>
    public void AddRenderPart(Renderer renderer)
    {
        normalShaders[renderer] = renderer.Materials;
        renderer.HidesAll = true;
    }

    public void RemoveRenderPart(Renderer? renderer)
    {
        if (renderer != null) normalShaders.Remove(renderer);
    }

    /// <summary>Changes the normal look of a part. If an effect has made the unit transparent, the part stays transparent until the effect ends.</summary>
    void Paint(Renderer part, Material[] materials)
    {
        part.SharedMaterials = materials;
        AddRenderPart(part);
        AddXrayPart(part);
        if (!EffectSwitchAlplaShader) return;
        SwitchOneRendererToAlphaShader(part, true);
        SetOneRendererModelAlpha(part, NowAlpha);
    }

    /// <param name="force">Whether to show or hide the model even while it is still loading.</param>
    public void HideOrShowAllRender(bool enable, bool controlShadow, bool force)
    {
        if (modelHideForMax)
        {
            if (!NoHideALLRender) return;
            enable = false;
        }
        NoHideALLRender = enable;
        if (!CanUseRes && !force || ModelSlot == null) return;
        ModelSlot.rootChild.OrNull()?.Object.SetActive(enable);
        ModelSlot.shieldSlot.OrNull()?.Object.SetActive(enable);
        ModelSlot.headSlot.OrNull()?.Object.SetActive(enable);
        foreach (var renderer in SkinMeshRenders)
            if (renderer.Alive()) renderer.Enabled = enable;
        if (controlShadow) ActiveShadowPlane(enable && !GameMgr.Instance.ShowShadow);
    }

    /// <summary>Stops animations that belong to single renderers of the model.</summary>
    public void ResetRenderAnimation()
    {
        if (!CanUseRes || ModelSlot == null) return;
        foreach (var renderer in ModelSlot.rendererList)
            renderer.OrNull()?.GetComponent<AnimationPlayer>()?.StopAll();
    }

    // These do nothing, since the name plates decide for themselves what to show, but scripts of other worlds may call them.
    public void ShowName(bool enable, bool norecord) { }
    public void ShowHpAndName(bool enable, bool norecord) { }
    public void ResetNameVisiable() { }
    public void ResetHpAndNameVisiable() { }

    protected void LayRenderersOn(int layer)
    {
        if (layer < 0 || ModelSlot == null) return;
        foreach (var renderer in ModelSlot.rendererList)
            if (renderer.Alive()) renderer.Object.Layer = layer;
    }
}
