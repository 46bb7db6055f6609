/*
 * Names shaders, their keywords and the numbers for blending and drawing order, and lists the
 * shaders that switch a loaded object off.
 */
namespace Mox.Constants;

public static class ShaderConstants
{
    public const string XRay = "Mox/Other/XRay";
    public const string DiffuseHero = "Mox/Player/Diffuse";
    public const string DeadUnitDiffuse = "Mox/Custom/Alpha";
    /// <summary>
    /// The same shader as DiffuseHero and SELECT_CHAR_HERO, so comparing shader names can't tell
    /// the three apart.
    /// </summary>
    public const string StandardHero = "Mox/Player/Diffuse";
    public const string StandardHeroDissovle = "Mox/Player/Diffuse_Dissolve";
    public static readonly string SELECT_CHAR_HERO = "Mox/Player/Diffuse";
    public static readonly string SIMPLE_SCENE = "Mox/Scene/Environment_Simple";

    public const string KEYWORD_ALPHAPREMULTIPLY_ON = "_ALPHAPREMULTIPLY_ON";
    public const string KEYWORD_ALPHABLEND_ON = "_ALPHABLEND_ON";
    public const string KEYWORD_NORMALMAP = "_NORMALMAP";
    public const string KEYWORD_EMISSION = "_EMISSION";
    public const string KEYWORD_METALLICGLOSSMAP = "_METALLICGLOSSMAP";
    public const string KEYWORD_ALPHATEST_ON = "_ALPHATEST_ON";

    public const int BlendMode_Opaque = 0, BlendMode_Transparent = 2;
    /// <summary>
    /// Lower queues are drawn first, so see-through surfaces come last and blend with what is
    /// already drawn behind them.
    /// </summary>
    public const int RenderQueue_Opaque = 2000, RenderQueue_Cutout = 2450, RenderQueue_Transparent = 3000;

    /// <summary>If the material of a loaded object uses one of these shaders, the object is switched off.</summary>
    public static readonly HashSet<string> FORBIDDEN_SHADER_SET = ["Hidden/Mox/Effect/HeatDistortMask"];
}
