/// <summary>A developer's view of the game: while it is enabled, the main camera draws everything with one shader.</summary>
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

/// <summary>Shows how often each pixel is drawn. The more often, the brighter it is.</summary>
public sealed class OverDrawView : DebugGameView
{
    internal const string Shader = "Mox/Debug/OverDraw", Fragment = """
        out vec4 color;
        void main() { color = vec4(0.16, 0.07, 0.03, 1); }
        """;

    public OverDrawView() => targetShader = Shader;
}

/// <summary>Shows where a texture has too few pixels for its size on the screen (blue), and where it has too many (red).</summary>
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

    /// <summary>
    /// The colours for the levels of a texture. The game's textures have no smaller levels, so each colour is a single pixel here, and the shader calculates
    /// which level would fit.
    /// </summary>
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
