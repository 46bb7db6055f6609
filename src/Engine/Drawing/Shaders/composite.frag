// The only pass over the finished image of the world: smooths edges, then applies every effect that is on.
in vec2 vUv;
out vec4 color;

uniform sampler2D _MainTex;
uniform sampler2D _BlendTexture;
uniform float _BlendAmount = 0.0;
uniform float _LuminosityAmount = 0.0;
uniform vec4 _Overlay = vec4(0);
uniform float _Vignette = 0.0;
uniform float _Blur = 0.0;         // outwards from the centre, as a share of the image
uniform float _SmoothEdges = 1.0;
uniform sampler2D _DepthTex;
uniform vec4 _DepthRange = vec4(0.3, 1000, 0, 0);
uniform vec4 _Focus = vec4(0);     // distance, depth, smoothness, spread
uniform vec4 _Bloom = vec4(0);     // threshold, intensity

const vec3 luma = vec3(0.3, 0.59, 0.11);

float light(vec2 offset) { return dot(texture(_MainTex, vUv + offset * uScreen.zw).rgb, luma); }

vec3 smoothEdges(vec3 middle)
{
    float m = dot(middle, luma), nw = light(vec2(-1, 1)), ne = light(vec2(1, 1)), sw = light(vec2(-1, -1)), se = light(vec2(1, -1));
    float low = min(m, min(min(nw, ne), min(sw, se))), high = max(m, max(max(nw, ne), max(sw, se)));
    if (high - low < max(0.04, high * 0.12)) return middle;
    vec2 along = vec2(nw + ne - sw - se, nw + sw - ne - se);
    float least = max((nw + ne + sw + se) * 0.03, 0.008);
    along = clamp(along / (min(abs(along.x), abs(along.y)) + least), -8.0, 8.0) * uScreen.zw;
    vec3 near = (texture(_MainTex, vUv - along / 6.0).rgb + texture(_MainTex, vUv + along / 6.0).rgb) / 2.0;
    vec3 wide = near / 2.0 + (texture(_MainTex, vUv - along / 2.0).rgb + texture(_MainTex, vUv + along / 2.0).rgb) / 4.0;
    float w = dot(wide, luma);
    return w < low || w > high ? near : wide;
}

// The mean of everything in a disc that is brighter than a threshold. The radius is a share of the image's height.
vec3 around(float radius, float threshold)
{
    const int taps = 24;
    const float goldenAngle = 2.39996;
    vec3 sum = vec3(0);
    for (int i = 0; i < taps; i++)
    {
        vec2 way = vec2(cos(float(i) * goldenAngle), sin(float(i) * goldenAngle)) * sqrt((float(i) + 0.5) / float(taps));
        sum += max(texture(_MainTex, vUv + way * radius * uScreen.y * uScreen.zw).rgb - threshold, 0.0);
    }
    return sum / float(taps);
}

vec3 cameraEffects(vec3 seen)
{
    if (_Focus.w > 0.0)
    {
        float away = metres(texture(_DepthTex, vUv).r, _DepthRange.xy);
        float blurred = clamp((abs(away - _Focus.x) - _Focus.y / 2.0) / max(_Focus.x * _Focus.z, 0.01), 0.0, 1.0);
        seen = mix(seen, around(blurred * _Focus.w / 200.0, 0.0), min(1.0, blurred * 4.0));
    }
    if (_Bloom.y > 0.0) seen += around(0.012, _Bloom.x) * _Bloom.y;
    return seen;
}

void main()
{
    vec3 seen = texture(_MainTex, vUv).rgb;
    seen = cameraEffects(_SmoothEdges > 0.0 ? smoothEdges(seen) : seen);
    if (_Blur > 0.0)
    {
        for (int i = 1; i < 8; i++) seen += texture(_MainTex, mix(vUv, vec2(0.5), _Blur * float(i) / 8.0)).rgb;
        seen /= 8.0;
    }
    if (_BlendAmount > 0.0)
    {
        vec4 blend = texture(_BlendTexture, vUv);
        seen = mix(seen, blend.rgb, blend.a * _BlendAmount);
    }
    seen = mix(seen, _Overlay.rgb, _Overlay.a);
    seen = mix(seen, vec3(dot(seen, luma)), _LuminosityAmount);
    vec2 off = vUv - 0.5;
    color = vec4(mix(seen, vec3(0.1, 0.05, 0.12), _Vignette * dot(off, off) * 2.0), 1);
}
