using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Units;

// The outline that shows the player's hero through walls and trees.
public partial class BaseUnit
{
    const string xrayMaterialName = "XRayMat";

    bool addXrayShader;

    /// <summary>
    /// Shows the outline or hides it. It is hidden while a potion makes the hero transparent, and in bed, where it would shine through the blanket.
    /// </summary>
    internal void RenewXRay()
    {
        if (State.IsMe && CanUseRes && !EffectSwitchAlplaShader && !StateMachine.HasState(Row.Sleep)) AddXRayToRender();
        else RemoveXRayEffect();
    }

    public void AddXRayToRender()
    {
        RemoveXRayEffect();
        addXrayShader = true;
        foreach (var renderer in MainRenderers) SetXrayForTransform(renderer);
    }

    public void AddXrayPart(Renderer renderer)
    {
        if (addXrayShader) SetXrayForTransform(renderer);
    }

    public void SetXrayForTransform(Renderer renderer)
    {
        if (!renderer.Alive() || renderer.Materials is not [var first, ..] own) return;
        var outline = new Material(ShaderConstants.XRay, xrayMaterialName) { MainTexture = first.MainTexture };
        outline.Set("_MaskColor", new Color(GameConfig.XRay_ShaerColor_R / 255f, GameConfig.XRay_ShaerColor_G / 255f,
            GameConfig.XRay_ShaerColor_B / 255f, GameConfig.XRay_ShaerColor_A / 255f));
        renderer.Materials = [.. own, outline];
    }

    public void RemoveXRayEffect()
    {
        if (!addXrayShader) return;
        addXrayShader = false;
        foreach (var renderer in ModelSlot?.rendererList ?? [])
            renderer.OrNull()?.Materials = Array.FindAll(renderer.Materials, material => material.Name != xrayMaterialName);
    }
}
