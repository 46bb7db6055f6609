namespace Mox.Effect;

/// <summary>The shaders of particles and trails. They draw shapes without a texture, with hard edges like those of the models in the world.</summary>
static class ParticleForms
{
    public const string Shader = "Mox/Effect/Form";

    /// <summary>A material chooses the shape by "_Form", and glows when "_DstBlend" is 1.</summary>
    public const string Fragment = """
        in vec2 vUv;
        in vec4 vColor;
        out vec4 color;

        uniform float _Form = 0.0;    // 0 haze, 1 lump, 2 shard, 3 star, 4 shock ring, 5 crescent, 6 band, 7 "!", 8 broken ring, 9 tongue

        float within(float distance, float limit) { return 1.0 - smoothstep(limit - fwidth(distance) * 1.5, limit, distance); }

        void main()
        {
            vec2 p = vUv * 2.0 - 1.0, q = abs(p);
            float r = length(p), angle = atan(p.x, p.y), cover;
            vec3 tint = vColor.rgb;
            int form = int(_Form + 0.5);
            if (form == 0) cover = pow(max(0.0, 1.0 - r), 1.6);
            else if (form == 1)
            {
                cover = within(max(q.y, q.x * 0.866 + q.y * 0.5), 0.86);
                tint *= p.x + p.y * 0.58 < 0.0 && p.y * 0.58 - p.x < 0.0 ? 0.84 : p.x > 0.0 ? 1.0 : 0.93;
            }
            else if (form == 2) cover = within(q.x + q.y, 1.0);
            else if (form == 3) cover = within(pow(q.x, 0.58) + pow(q.y, 0.58), 1.0) + 0.35 * pow(max(0.0, 1.0 - r), 2.0);
            else if (form == 4) cover = within(r, 1.0) * max(1.0 - within(r, 0.93), 0.5 * pow(smoothstep(0.55, 0.95, r), 2.0));
            else if (form == 5)
            {
                // The crescent grows from its tail on the right to its tip on the left.
                float along = clamp((1.5 - angle) / 2.6, 0.0, 1.0), width = 0.42 * sin(pow(along, 2.2) * 3.1415);
                float depth = (1.0 - r) / max(width, 0.001);
                cover = within(r, 1.0) * (1.0 - within(r, 1.0 - width)) * sqrt(along) * (depth < 0.4 ? 1.0 : 0.8 - 0.4 * depth);
            }
            else if (form == 6) cover = 1.0 - smoothstep(0.35, 1.0, q.y);
            else if (form == 7)
            {
                float mark = min(max(q.x - 0.13 - p.y * 0.08, abs(p.y - 0.3) - 0.5), length(p + vec2(0.0, 0.62)) - 0.17);
                cover = within(mark, 0.1);
                tint *= mix(0.16, 1.0, within(mark, 0.0));
            }
            else if (form == 9)
            {
                float edge = max(q.x * 2.3 + p.y, q.x * 0.9 - p.y);
                cover = within(edge, 1.0);
                tint += vec3(0.1, 0.26, 0.2) * within(max(q.x * 2.3 + p.y + 0.3, q.x * 0.9 - p.y - 0.2), 0.5);
            }
            else cover = within(r, 1.0) * (r > 0.84 ? within(abs(fract(angle * 0.6366) - 0.5), 0.4) : 0.22 * r * r);
            color = vec4(tint, vColor.a * min(cover, 1.0));
            if (color.a < 0.004) discard;
        }
        """;
}
