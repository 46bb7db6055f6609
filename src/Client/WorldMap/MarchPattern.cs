namespace Mox.World;

/// <summary>The shader for the lines of marches. Without using a texture, it draws arrows for players who run, and dots for those who walk.</summary>
static class MarchPattern
{
    public const string Shader = "Mox/World/March";

    /// <summary>In the texture coordinates, x goes from 0 to 1 across the strip, and y counts the repeats from its start.</summary>
    public const string Fragment = """
        in vec2 vUv;
        in vec4 vColor;
        out vec4 color;

        uniform vec4 _Color = vec4(1);
        uniform float _Dots = 0.0;

        void main()
        {
            float across = abs(vUv.x - 0.5) * 2.0, along = fract(vUv.y);
            float arrow = fract(vUv.y + across * 0.35);
            float dot = length(vec2(across, (along - 0.5) * 2.0));
            float arrows = smoothstep(0.18, 0.24, arrow) * (1.0 - smoothstep(0.56, 0.62, arrow)) * (1.0 - smoothstep(0.8, 0.96, across));
            float shape = mix(arrows, 1.0 - smoothstep(0.5, 0.62, dot), _Dots);
            float band = (1.0 - smoothstep(0.7, 1.0, across)) * 0.22;
            color = vec4(_Color.rgb, _Color.a * max(shape, band));
            if (color.a < 0.01) discard;
        }
        """;
}
