// Placed before every stage. Values declared here are the same for a whole pass; those that a shader declares itself come from the material.
uniform mat4 uViewProjection;
uniform mat4 uShadowMatrix;
uniform vec4 uEye;
uniform vec4 uEyeForward;
uniform vec4 uScreen;              // width, height, 1 / width, 1 / height
uniform vec4 uTime;                // seconds, which start over after 200 pi; sine, 0, 0
uniform vec4 uSunDirection;        // the direction in which the light travels
uniform vec4 uSunColor;
uniform vec4 uAmbientSky;
uniform vec4 uAmbientGround;
uniform vec4 uFog;                 // start, 1 / length, strength
uniform vec4 uMist;                // 1 / height, strength on the ground
uniform vec4 uSkyTop;
uniform vec4 uSkyHorizon;
uniform vec4 uShadow;              // strength, texel size, least depth behind an edge, extra width of the soft edge: 0 or 2 texels
uniform vec4 uShade;               // the baked shade: 1 if the scene has one, strength in the light of the sky, strength in the sun
uniform sampler2D uShadeMap;
uniform vec4 uReflected;           // 1 if the scene has a panorama of its surroundings, uReflection
uniform sampler2D uReflection;
uniform sampler2D uShadowMap;
uniform sampler2D uSkins;

uniform vec4 Jq_PointColor0;
uniform vec4 Jq_PointColor1;
uniform vec4 Jq_PointColor2;
uniform vec4 Jq_PointColor3;
uniform vec4 Jq_LightPosX;
uniform vec4 Jq_LightPosY;
uniform vec4 Jq_LightPosZ;
uniform vec4 Jq_4LightAtten;
uniform vec4 _JqPOINTLIGHT_ON;      // how many of the four are on
uniform vec4 _GlobalLightIntensity = vec4(1);
uniform vec4 _HeroSideLightPos;

// Models in plain colours have no texture coordinates, so the position in the world counts too.
vec2 dissolvePoint(vec2 uv, vec3 world) { return uv + world.xy * 0.7 + world.z * 0.4; }

vec3 skyAt(vec3 way)
{
    float height = way.y;
    if (height < 0.0) return mix(uSkyHorizon.rgb, uAmbientGround.rgb, clamp(-height * 3.0, 0.0, 0.5));
    return mix(uSkyHorizon.rgb, uSkyTop.rgb, 1.0 - exp(-height * 7.0));
}

// The distance of a point from its depth. The range is that of the camera: its nearest and farthest distance.
float metres(float depth, vec2 range) { return range.x * range.y / (range.y - depth * (range.y - range.x)); }
