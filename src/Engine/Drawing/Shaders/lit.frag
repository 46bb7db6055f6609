in vec3 vWorld;
in vec3 vNormal;
in vec2 vUv;
in vec3 vMap;
in vec4 vColor;
in float vDepth;
in float vAlive;
in float vShaded;
out vec4 color;

uniform vec4 _Color = vec4(1);
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST = vec4(1, 1, 0, 0);
uniform vec4 _RimColor = vec4(1, 1, 1, 0);
uniform float _RimPower = 3.0;
uniform vec4 _Emission = vec4(0);
uniform float _Flat = 0.0;         // 1 shows the facets of a smooth mesh
uniform float _Gray = 0.0;
uniform float _Shine = 0.0;        // how much of its surroundings the surface reflects
#ifdef HOLES
uniform float _Cutoff = 0.0;
uniform sampler2D _DissolveSrc;    // noise
uniform float _Amount = 0.0;
#endif

float unshaded(ivec2 texel, float depth) { return step(depth, texelFetch(uShadowMap, texel, 0).r); }

// How much of a square one texel wide the sun reaches.
float square(vec2 at, float depth)
{
    ivec2 first = ivec2(at);
    vec2 part = fract(at);
    return mix(mix(unshaded(first, depth), unshaded(first + ivec2(1, 0), depth), part.x),
               mix(unshaded(first + ivec2(0, 1), depth), unshaded(first + ivec2(1, 1), depth), part.x), part.y);
}

// How much of a wider square the sun reaches. Each texel counts by how much of it the square covers.
float softSquare(vec2 at, float depth)
{
    int reach = int(uShadow.w) / 2;
    vec2 part = fract(at);
    float lit = 0.0;
    for (int y = -reach; y <= reach + 1; y++)
        for (int x = -reach; x <= reach + 1; x++)
        {
            vec2 cover = clamp(float(reach + 1) - abs(vec2(x, y) - part), 0.0, 1.0);
            lit += cover.x * cover.y * unshaded(ivec2(at) + ivec2(x, y), depth);
        }
    return lit / ((uShadow.w + 1.0) * (uShadow.w + 1.0));
}

float sunlight(vec3 normal)
{
    // Measured slightly off the surface, by the width of the soft edge, or the surface would cast stripes of shadow on itself.
    float texel = 2.0 * uShadow.y / length(vec3(uShadowMatrix[0].x, uShadowMatrix[1].x, uShadowMatrix[2].x));
    vec4 at = uShadowMatrix * vec4(vWorld + normal * texel * (1.0 + uShadow.w * 0.5), 1);
    vec3 p = at.xyz * 0.5 + 0.5;
    if (uShadow.x <= 0.0 || vShaded < 0.5 || p.x <= 0.0 || p.y <= 0.0 || p.x >= 1.0 || p.y >= 1.0 || p.z >= 1.0) return 1.0;
    vec2 t = p.xy / uShadow.y - 0.5;
#ifdef SOFT_SHADOWS
    float lit = softSquare(t, p.z - uShadow.z);
#else
    float lit = square(t, p.z - uShadow.z);
#endif
    // The shadow fades out where the map ends.
    vec2 edge = smoothstep(vec2(0), vec2(0.1), p.xy) * smoothstep(vec2(0), vec2(0.1), 1.0 - p.xy);
    return 1.0 - uShadow.x * (1.0 - lit) * edge.x * edge.y;
}

vec3 pointLight(vec3 normal, int number)
{
    vec4 pick = vec4(equal(ivec4(number), ivec4(0, 1, 2, 3)));
    vec3 tint = (mat4(Jq_PointColor0, Jq_PointColor1, Jq_PointColor2, Jq_PointColor3) * pick).rgb;
    vec3 way = vec3(dot(Jq_LightPosX, pick), dot(Jq_LightPosY, pick), dot(Jq_LightPosZ, pick)) - vWorld;
    float far = dot(way, way);
    return tint * max(0.0, dot(normal, way * inversesqrt(max(far, 1e-4)))) / (1.0 + far * dot(Jq_4LightAtten, pick));
}

vec3 surroundings(vec3 way)
{
    if (uReflected.x < 0.5) return skyAt(way);
    return texture(uReflection, vec2(atan(way.x, way.z) / 6.2832, asin(clamp(way.y, -1.0, 1.0)) / 3.1416) + 0.5).rgb;
}

void main()
{
    vec4 albedo = _Color * vColor;
#ifndef PLAIN
    albedo *= texture(_MainTex, vUv * _MainTex_ST.xy + _MainTex_ST.zw);
#endif
#ifdef HOLES
    if (albedo.a < _Cutoff) discard;
    if (_Amount > 0.0)
    {
        float pattern = texture(_DissolveSrc, dissolvePoint(vUv, vWorld)).r - _Amount;
        if (pattern < 0.0) discard;
        albedo.rgb = mix(vec3(1.0, 0.55, 0.15), albedo.rgb, smoothstep(0.0, 0.06, pattern));
    }
#endif

    vec3 view = normalize(uEye.xyz - vWorld);
    vec3 normal;
    if (_Flat < 0.5 && dot(vNormal, vNormal) > 1e-6) normal = normalize(vNormal);
    else
    {
        normal = normalize(cross(dFdx(vWorld), dFdy(vWorld)));
        if (dot(normal, view) < 0.0) normal = -normal;
    }

    // Light bends a little around edges, which keeps colour in the shade.
    float facing = max(0.0, (0.25 - dot(normal, uSunDirection.xyz)) / 1.25);
    vec3 light = mix(uAmbientGround.rgb, uAmbientSky.rgb, normal.y * 0.5 + 0.5);
    float hidden = vMap.z > 0.5 && uShade.x > 0.0 ? texture(uShadeMap, vMap.xy).r : 0.0;
    // Shadows are light on figures, or hair and hats would hide their faces.
    light = light * (1.0 - hidden * uShade.y) + uSunColor.rgb * facing * (1.0 - hidden * uShade.z) * mix(sunlight(normal), 1.0, vAlive * 0.55);
    for (int i = 0; i < int(_JqPOINTLIGHT_ON.x); i++) light += pointLight(normal, i);

    // Figures stand out from the ground thanks to some light from the viewer's side, and a bright edge against the sky. The value always stays above
    // 0: the result of "pow" for 0, or for slightly less after rounding, differs from card to card.
    float away = clamp(1.0 - dot(normal, view), 1e-4, 1.0);
    light += vAlive * ((1.0 - away) * 0.22 * uSunColor.rgb + away * away * away * max(0.0, normal.y + 0.4) * 0.9 * uSkyHorizon.rgb);
    if (dot(_HeroSideLightPos, _HeroSideLightPos) > 0.0) light += vAlive * 0.12 * max(0.0, dot(normal, normalize(_HeroSideLightPos.xyz)));

    vec3 shown = albedo.rgb * light * _GlobalLightIntensity.x;
#ifndef PLAIN
    shown = mix(shown, surroundings(reflect(-view, normal)) * mix(albedo.rgb, vec3(1), away), _Shine);
    shown += _Emission.rgb + _RimColor.rgb * _RimColor.a * pow(away, _RimPower);
    shown = mix(shown, vec3(dot(shown, vec3(0.3, 0.59, 0.11))), _Gray);
#endif
    // Bright surfaces fade softly to white instead of losing their colour at once.
    vec3 over = clamp((shown - 0.82) / 0.36, 0.0, 1.0);
    shown = min(shown, 0.82) + 0.18 * over * (2.0 - over);
    float fog = clamp((vDepth - uFog.x) * uFog.y, 0.0, 1.0) * uFog.z;
    fog = mix(fog, 1.0, clamp(1.0 - vWorld.y * uMist.x, 0.0, 1.0) * uMist.y);
    color = vec4(mix(shown, uSkyHorizon.rgb, fog), albedo.a);
}
