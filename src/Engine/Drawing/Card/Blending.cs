using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>The card's state for a surface, changed only when it differs.</summary>
static class Blending
{
    static Blend now;

    public static void Set(Blend blend)
    {
        const int one = 1, sourceAlpha = 0x0302, rest = 0x0303, add = 0x8006;
        if (blend == now) return;
        now = blend;
        if (blend == Blend.Opaque) { Rlgl.DisableColorBlend(); return; }
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendFactorsSeparate(sourceAlpha, blend == Blend.Alpha ? rest : one, one, rest, add, add);
        Rlgl.SetBlendMode(Raylib_cs.BlendMode.CustomSeparate);
    }

    public static void Forget() => now = (Blend)(-1);
}
