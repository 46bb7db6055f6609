namespace Mox.Effect;

/// <summary>Draws over the world but below the interface, so that the player still sees the bars of a hurt hero.</summary>
public abstract class ScreenOverlay : Component
{
    /// <summary>The name of a shader that shows a picture only towards the edges of the screen, in ragged blots.</summary>
    internal const string EdgeShader = "Mox/Other/ScreenEdge";

    internal const string EdgeFragment = """
        in vec2 vUv;
        in vec4 vColor;
        out vec4 color;
        uniform sampler2D _MainTex;
        void main()
        {
            vec2 p = vUv * 2.0 - 1.0;
            float around = atan(p.y, p.x);
            float ragged = 0.035 * sin(around * 9.0) + 0.02 * sin(around * 23.0 + 1.0);
            color = texture(_MainTex, vUv) * vColor;
            color.a *= 0.75 * smoothstep(0.62, 1.35, length(p) + ragged);
        }
        """;

    public string textureShader = "Canvas";
    Material? material;

    protected abstract void Draw();

    /// <param name="texture">The picture that covers the screen; null for plain white.</param>
    protected void Cover(Texture? texture, Color tint) => Canvas.Quad(
        texture, Vector2.Zero, new Vector2(Screen.Width, Screen.Height), Vector2.Zero, Vector2.One, tint, material ??= new Material(textureShader));

    public override void OnEnable() => Canvas.DrawingBelow += Draw;
    public override void OnDisable() => Canvas.DrawingBelow -= Draw;
}
