/*
 * Runs a ripple shader over a picture. startEffect gives the picture its material and asks for the
 * noise, fadeOut starts the clock, and FrameStep turns the time left into a radius for the shader.
 * Until fadeOut is called the radius stays 0 and the picture looks unchanged.
 */
namespace Mox.Effect;

/// <summary>Makes a picture disappear in a ripple that runs from its middle to its corners.</summary>
public sealed class TextureRipplingEffect : Component
{
    /// <summary>The ripple's radius at which the whole picture has disappeared.</summary>
    const float Gone = 1.2f;

    /// <summary>
    /// At radius 0, ahead is at least 0.2, past the 0.15 where alpha is full, and the wave is
    /// multiplied by 0. In a corner, ahead is at most about 0.71 + 0.2 + 0.1 - _Radius, so at 1.2
    /// it is negative and alpha is 0 everywhere.
    /// </summary>
    internal const string Shader = "Mox/Effect/TextureRippling", Fragment = """
        in vec2 vUv;
        in vec4 vColor;
        out vec4 color;
        uniform sampler2D _MainTex;
        uniform sampler2D _NoiseTex; // noise
        uniform float _Radius = 0.0;
        void main()
        {
            vec2 way = vUv - 0.5;
            float ahead = length(way) + 0.2 + texture(_NoiseTex, vUv).r * 0.1 - _Radius;
            float wave = sin(ahead * 50.0) * 0.03 * (1.0 - smoothstep(0.0, 0.4, ahead)) * min(_Radius * 8.0, 1.0);
            color = texture(_MainTex, vUv + way / max(length(way), 0.01) * wave) * vColor;
            color.a *= smoothstep(0.0, 0.15, ahead);
        }
        """;

    Picture? _texture;
    WaitForResourceLoad? noise;
    float _radius, _time = -1, _maxTime = -1;

    public void startEffect(string noiseTexPath, Picture texture)
    {
        _texture = texture;
        texture.Material = new Material(Shader);
        noise = ResourceMgr.Instance.Load(noiseTexPath, typeof(Texture), false);
    }

    public void fadeOut(float time) => _time = _maxTime = time;

    public override void FrameStep()
    {
        if (_time > 0)
        {
            _time -= Clock.Delta;
            // With a time of 2 and 0.5 left, the radius is 1.5 * 1.2 / 2 = 0.9. The last step may
            // end slightly above 1.2.
            _radius = (_maxTime - _time) * Gone / _maxTime;
        }
        if (_texture.OrNull()?.Material is not { } material) return;
        material.Set("_Radius", _radius);
        material.Set("_NoiseTex", noise?.Resource as Texture);
    }
}
