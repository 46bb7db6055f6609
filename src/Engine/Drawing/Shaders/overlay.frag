// Laid over the picture without reading it.
in vec2 vUv;
out vec4 color;

uniform sampler2D _BlendTexture;
uniform float _BlendAmount = 0.0;
uniform vec4 _Overlay = vec4(0);
uniform float _Vignette = 0.0;

vec4 over(vec4 below, vec4 above)
{
    float a = above.a + below.a * (1.0 - above.a);
    return a <= 0.0 ? vec4(0) : vec4((above.rgb * above.a + below.rgb * below.a * (1.0 - above.a)) / a, a);
}

void main()
{
    vec2 off = vUv - 0.5;
    color = vec4(0.1, 0.05, 0.12, clamp(_Vignette * dot(off, off) * 2.0, 0.0, 1.0));
    vec4 blend = texture(_BlendTexture, vUv);
    color = over(color, vec4(blend.rgb, blend.a * _BlendAmount));
    color = over(color, _Overlay);
}
