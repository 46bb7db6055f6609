namespace Mox.Units;

// Materials and clips that effects apply to the unit's renderers. A renderIndex counts from 1; 0 means all.
public partial class BaseUnit
{
    /// <summary>The names of materials that are still loading. If an effect ends before its material has arrived, it removes the name here.</summary>
    readonly HashSet<string> awaitedMaterials = [];

    internal static string AddedMaterialName(EffectConfig cfg) => cfg.AddMaterial + (ResourceMgr.Instance.UseBundle ? "_clone" : "");

    public IEnumerator AddMaterial(EffectConfig cfg)
    {
        var name = AddedMaterialName(cfg);
        var load = ResourceMgr.Instance.Load<SceneObject>(string.Format(BundleConsts.EFFECT_MATERIAL_BUNDLE_PATH_FORMATTER, cfg.AddMaterial));
        awaitedMaterials.Add(name);
        yield return load;
        if (!awaitedMaterials.Remove(name) || IsDestroy || !AssetStore.Has(load.Path)) yield break;
        if ((load.Resource as SceneObject)?.GetComponentInChildren<Renderer>(includeInactive: true)?.SharedMaterials is not [var source, ..]) yield break;

        foreach (var renderer in Chosen(cfg.IsMainRender, cfg.MaterialIndex))
        {
            if (BaseUnitUtils.CheckMaterialByName(renderer, name)) continue;
            // Every renderer gets its own copy, since blinking changes the picture of an eye's first material.
            var material = source.Clone(name);
            // An eye's picture has transparent parts. Without that picture, the eye would be a square in the face.
            if (renderer.SharedMaterials is [var own, ..] && (cfg.AddMaterialChangeTexture || own.GetFloat("_Cutoff") > 0)) material.TakePicture(own);
            if (cfg.DeleteMainMaterial) BaseUnitUtils.RemoveAllMaterial(renderer);
            BaseUnitUtils.AddMaterialToRender(renderer, material, addShared: false);
        }
    }

    /// <param name="ignoreStr">Objects with this tag keep their materials.</param>
    public void RemoveMainMaterial(string? ignoreStr, uint renderIndex)
    {
        foreach (var renderer in Chosen(true, renderIndex, ignoreStr)) BaseUnitUtils.RemoveAllMaterial(renderer);
    }

    public void RemoveMaterialByName(string name, string? ignoreStr, bool onlyMainRender, uint renderIndex)
    {
        awaitedMaterials.Remove(name);
        foreach (var renderer in Chosen(onlyMainRender, renderIndex, ignoreStr)) BaseUnitUtils.RemoveMaterialByName(renderer, name);
    }

    public void SetTransMaterial()
    {
        ChangeMaterial = true;
        RemoveXRayEffect();
    }

    public void OpenOrCloseRenderAnimation(string animationName, bool play, bool onlyMainRender, uint renderIndex)
    {
        foreach (var renderer in Chosen(onlyMainRender, renderIndex))
        {
            var clips = renderer.GetComponent<AnimationPlayer>() ?? renderer.Object.AddComponent<AnimationPlayer>();
            if (clips[animationName] == null)
            {
                LogUtils.Warn($"{this}: {renderer} has no clip '{animationName}'");
                return;
            }
            // Even a clip that is to stop is played first, since an effect that is cut short must leave the model at the clip's first key.
            clips.StopAll();
            clips.Play(animationName);
            clips.Sample();
            if (!play) clips.StopAll();
        }
    }

    IEnumerable<Renderer> Chosen(bool onlyMain, uint renderIndex, string? sparedTag = null)
    {
        var renderers = onlyMain ? MainRenderers : AllRenderers;
        for (var i = 0; i < renderers.Count; i++)
        {
            if (renderIndex != 0 && renderIndex != i + 1 || !renderers[i].Alive()) continue;
            if (string.IsNullOrEmpty(sparedTag) || renderers[i].Object.Tag != sparedTag) yield return renderers[i];
        }
    }
}
