using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>How the graphics card mixes a surface with what is behind it. The card is told only when this changes.</summary>
static class Blending
{
    static Blend? now;

    public static void Set(Blend blend)
    {
        if (blend == now) return;
        now = blend;
        if (blend == Blend.Opaque) { Rlgl.DisableColorBlend(); return; }
        Rlgl.EnableColorBlend();
        var behind = blend == Blend.Alpha ? Gl.RestOfSourceAlpha : Gl.One;
        Rlgl.SetBlendFactorsSeparate(Gl.SourceAlpha, behind, Gl.One, Gl.RestOfSourceAlpha, Gl.Add, Gl.Add);
        Rlgl.SetBlendMode(Raylib_cs.BlendMode.CustomSeparate);
        // When the mode changes, raylib draws what it has collected, and afterwards no shader is active.
        ShaderProgram.Forget();
    }

    public static void Forget() => now = null;
}
