/// <summary>While it is enabled, the main camera draws everything with one shader.</summary>
public class DebugGameView : Component
{
    public string targetShader = "Unlit";

    Camera? mainCamera;
    Color backgroundColor = Color.Black;
    ClearMode flag = ClearMode.Color;

    public override void Start()
    {
        mainCamera = Camera.Main;
        if (mainCamera != null) (backgroundColor, flag) = (mainCamera.Background, mainCamera.Clear);
        ReplaceShader();
    }

    public virtual void ReplaceShader()
    {
        if (mainCamera.Alive()) (mainCamera.Replacement, mainCamera.Background, mainCamera.Clear) = (new Material(targetShader), Color.Black, ClearMode.Color);
    }

    public override void OnEnable() => ReplaceShader();

    public override void OnDisable()
    {
        if (mainCamera.Alive()) (mainCamera.Replacement, mainCamera.Background, mainCamera.Clear) = (null, backgroundColor, flag);
    }
}

/// <summary>The brighter a pixel, the more often it is drawn.</summary>
public sealed class OverDrawView : DebugGameView
{
    internal const string Shader = "Mox/Debug/OverDraw", Fragment = """
        out vec4 color;
        void main() { color = vec4(0.16, 0.07, 0.03, 1); }
        """;

    public OverDrawView() => targetShader = Shader;
}

/// <summary>Blue where a texture has too few pixels for its place on the screen, red where it has too many.</summary>
public sealed class MipMapView : DebugGameView
{
    internal const string Shader = "Mox/Debug/MipMap", Fragment = """
        in vec2 vUv;
        in vec4 vColor;
        out vec4 color;
        uniform sampler2D _MainTex;
        uniform sampler2D _MipColorsTexture;
        void main()
        {
            vec2 texels = vUv * vec2(textureSize(_MainTex, 0));
            float level = log2(max(max(length(dFdx(texels)), length(dFdy(texels))), 1e-3));
            vec4 tint = texture(_MipColorsTexture, vec2((level + 2.5) / 6.0, 0.5));
            color = vec4(mix(texture(_MainTex, vUv).rgb * vColor.rgb, tint.rgb, tint.a), 1);
        }
        """;

    /// <summary>Our textures have no smaller levels: each level's colour is one pixel, and the shader works out which one is meant.</summary>
    readonly Texture m_MipmapVisTex = new(6, 1, [0, 0, 255, 204, 0, 128, 255, 102, 255, 255, 255, 0, 255, 179, 0, 51, 255, 77, 0, 153, 255, 0, 0, 204]);

    public MipMapView() => targetShader = Shader;

    public override void ReplaceShader()
    {
        base.ReplaceShader();
        Camera.Main?.Replacement?.Set("_MipColorsTexture", m_MipmapVisTex);
    }
}

/// <summary>Marks a view that only a scene editor would show.</summary>
public class DebugSceneView : Component;

public sealed class LightmapUVView : DebugSceneView;
