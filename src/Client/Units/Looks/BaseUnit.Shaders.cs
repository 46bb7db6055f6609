namespace Mox.Units;

// Makes a model transparent, dissolves it or lets it sink, using copies of the materials that were recorded after loading.
public partial class BaseUnit
{
    const string colorStr = "_Color", amountStr = "_Amount";
    /// <summary>A body starts to fade from this alpha, so that the beginning is noticeable.</summary>
    const float CorpseAlpha = 0.9f;

    /// <summary>The renderers that lost their shadows when the model became transparent.</summary>
    readonly List<Renderer> shadowless = [];

    List<Renderer> AllRenderers => ModelSlot?.rendererList ?? [];
    internal List<Renderer> MainRenderers => ModelSlot?.mainRendererList is { Count: > 0 } main ? main : AllRenderers;

    public void SwitchShader(Dictionary<Renderer, Material[]> shaders)
    {
        foreach (var renderer in AllRenderers)
        {
            if (!renderer.Alive()) LogUtils.Warn($"{this}: one of its renderers no longer exists");
            else if (shaders.TryGetValue(renderer, out var materials)) renderer.Materials = materials;
        }
    }

    /// <summary>Undoes every change of materials, including the outline.</summary>
    public void SwitchToNormalShader()
    {
        SwitchShader(normalShaders);
        addXrayShader = false;
        awaitedMaterials.Clear();
        effectControl.ClearHurtEffectColor();
        foreach (var renderer in shadowless) renderer.CastsShadow = !isCloseShadow;
        shadowless.Clear();
    }

    /// <summary>Makes the model transparent for an effect. False if another effect has already done so.</summary>
    internal bool MakeTransparent()
    {
        if (EffectSwitchAlplaShader) return false;
        EffectSwitchAlplaShader = true;
        RemoveXRayEffect();
        SwitchToAlphaShader(true);
        // The new copies of the materials are opaque, but an earlier effect may have left a lower alpha here.
        NowAlpha = 1;
        return true;
    }

    /// <param name="changeShader">Whether materials whose shader can't be transparent get another shader.</param>
    public void SwitchToAlphaShader(bool changeShader)
    {
        foreach (var renderer in AllRenderers.Concat(CarriedByRobot())) SwitchOneRendererToAlphaShader(renderer, changeShader);
    }

    public void SwitchOneRendererToAlphaShader(Renderer? renderer, bool changeShader)
    {
        if (!renderer.Alive()) return;
        if (renderer.CastsShadow) shadowless.Add(renderer);
        renderer.CastsShadow = false;
        renderer.Materials = Array.ConvertAll(renderer.SharedMaterials, source =>
        {
            var copy = source.Clone();
            if (changeShader && !TransparentMaterials.Suits(copy))
            {
                copy.Shader = ShaderConstants.DeadUnitDiffuse;
                copy.Color = copy.Color.WithAlpha(1 / 255f);
            }
            if (TransparentMaterials.Suits(copy)) TransparentMaterials.Make(copy);
            else LogUtils.Warn($"model {GeneralModelId}, {ClientData.Name}: the shader {copy.Shader} does not support the alpha switch");
            return copy;
        });
    }

    /// <summary>The visible renderers of a robot's weapon and bag.</summary>
    IEnumerable<Renderer> CarriedByRobot()
    {
        if (ClientData.Type != EntityType.Robot) yield break;
        foreach (var holder in new[] { weaponObj, bagObj })
            foreach (var variant in holder.OrNull()?.Transform.Children ?? [])
                foreach (var renderer in variant.Object.GetComponentsInChildren<Renderer>()) yield return renderer;
    }

    /// <param name="pic">The pattern that the body dissolves in; null for the engine's own cloud pattern.</param>
    public void SwitchToDissovleShader(Texture? pic)
    {
        foreach (var renderer in AllRenderers)
            renderer.OrNull()?.Materials = Array.ConvertAll(renderer.SharedMaterials, source =>
            {
                var copy = source.Clone();
                copy.Shader = ShaderConstants.StandardHeroDissovle;
                copy.Set("_DissolveSrc", pic);
                copy.Set(amountStr, 0);
                return copy;
            });
    }

    public void SwitchShaderForType(DeadType type, Texture? pic)
    {
        if (type == DeadType.Dissolution) SwitchToDissovleShader(pic);
        else if (type == DeadType.Alpha) SwitchToAlphaShader(true);
    }

    /// <param name="value">Goes from 1 to 0 while the body disappears.</param>
    public void AnimateModelForType(DeadType type, float value)
    {
        if (type == DeadType.Alpha) SetModelAlpha(value * CorpseAlpha);
        else if (type == DeadType.Dissolution) SetModelDissolve(1 - value);
        else if (type == DeadType.BodySink) SetModelBodySink(value);
    }

    public void SetModelAlpha(float alpha)
    {
        NowAlpha = alpha;
        foreach (var renderer in MainRenderers.Concat(CarriedByRobot())) SetOneRendererModelAlpha(renderer, alpha);
    }

    public void SetOneRendererModelAlpha(Renderer? renderer, float alpha)
    {
        if (!renderer.Alive()) return;
        foreach (var material in renderer.MaterialsInUse())
            if (material.Has(colorStr)) material.Color = material.Color.WithAlpha(alpha);
    }

    public void SetModelDissolve(float amount)
    {
        foreach (var renderer in AllRenderers.Where(renderer => renderer.Alive()))
            foreach (var material in renderer.MaterialsInUse())
                if (material.Has(amountStr)) material.Set(amountStr, amount);
    }

    /// <summary>Lets the body sink into the ground by one frame's distance, together with any parts that have come off.</summary>
    public void SetModelBodySink(float t)
    {
        var down = new Vector3(0, GameConfig.BodySinkSpeed * Clock.Delta, 0);
        // Physics would put the bones back on the ground in every frame.
        if (Ragdoll.Alive()) Ragdoll.OpenOrCloseRigidBody(false);
        PlayerObj.Translate(down);
        foreach (var part in DestroyList)
        {
            if (!part.Alive()) continue;
            part.Object.GetComponentInChildren<RigidBody>()?.DestroyNow();
            part.Translate(down);
        }
    }
}
