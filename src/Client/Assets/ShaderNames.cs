using System.Runtime.CompilerServices;

namespace Mox.Engine;

/// <summary>Registers the game's names for the engine's shaders.</summary>
static class ShaderNames
{
#pragma warning disable CA2255 // the names must be known before the first asset is loaded
    [ModuleInitializer]
    internal static void Register()
    {
        Shaders.Alias(ShaderConstants.DiffuseHero, "Lit");
        GlbImport.Shader = ShaderConstants.DiffuseHero;
        Shaders.Alias(ShaderConstants.StandardHeroDissovle, "Lit");
        Shaders.Alias(ShaderConstants.DeadUnitDiffuse, "LitAlpha");
        Shaders.Alias(ShaderConstants.SIMPLE_SCENE, "Lit");
        Shaders.Alias(ShaderConstants.XRay, "XRay");
        Shaders.Add(Build.BuildingBase.XRayShader, "Lit", Build.BuildingBase.XRayFragment);
        Shaders.Alias(Build.BuildingBase.XRayShader, Build.BuildingBase.XRayShader, new Surface(Blend.Alpha, Queue: 3000));
        Shaders.Alias("Mox/Other/Gray", "Canvas");
        Shaders.Alias("Mox/Unlit/Texture", "Unlit");
        Shaders.Alias("Mox/Effect/Particles/Additive", "Additive");
        Shaders.Alias("Mox/Effect/Particles/Alpha Blended", "Particle");
        Shaders.Alias("Mox/Effect/Particles/Alpha Blended Premultiply", "Particle");
        Shaders.Add(Effect.ParticleForms.Shader, "Particle", Effect.ParticleForms.Fragment);
        Shaders.Alias(ColliderView.Display.Shader, "UnlitAlpha");
        Shaders.Alias(ColliderView.Display.HiddenShader, "UnlitAlpha", Shaders.SurfaceOf("UnlitAlpha") with { WhereHidden = true });
        Shaders.Add(OverDrawView.Shader, "Additive", OverDrawView.Fragment);
        Shaders.Add(MipMapView.Shader, "Unlit", MipMapView.Fragment);
        Shaders.Add(Effect.TextureRipplingEffect.Shader, "Canvas", Effect.TextureRipplingEffect.Fragment);
        Shaders.Add(Build.TileGrid.Shader, "UnlitAlpha", Build.TileGrid.Fragment);
        Shaders.Add(Mirror2.Shader, "LitAlpha", Mirror2.Fragment);
        Shaders.Alias(Build.HeldGround.Shader, "UnlitAlpha", Shaders.SurfaceOf("UnlitAlpha") with { Queue = Queues.Transparent + 1 });
        Shaders.Alias(Build.HeldGround.HiddenShader, "UnlitAlpha", Shaders.SurfaceOf("UnlitAlpha") with { Queue = Queues.Transparent + 1, WhereHidden = true });
        Shaders.Add(World.MarchPattern.Shader, "UnlitAlpha", World.MarchPattern.Fragment);
        Shaders.Add(Effect.ScreenOverlay.EdgeShader, "Canvas", Effect.ScreenOverlay.EdgeFragment);
        Shaders.Add(Tutorial.TutorialMask.Shader, "Canvas", Tutorial.TutorialMask.Fragment);
        Shaders.Add(GUI.AwesomeSkillPicEffect.MaskShader, "Canvas", GUI.AwesomeSkillPicEffect.MaskFragment);
    }
#pragma warning restore CA2255
}
