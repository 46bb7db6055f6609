using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>The card's state for a surface, changed only when it differs.</summary>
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
        // A change of the mode draws the library's own batch, which leaves no shader in use.
        ShaderProgram.Forget();
    }

    public static void Forget() => now = null;
}
