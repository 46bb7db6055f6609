layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec2 aUv2;
layout(location = 4) in vec4 aColor;
layout(location = 5) in vec4 aBones;
layout(location = 6) in vec4 aWeights;
layout(location = 7) in vec4 iX;
layout(location = 8) in vec4 iY;
layout(location = 9) in vec4 iZ;
layout(location = 10) in vec4 iSkin;   // 1 + first texel of the pose, or 0; 1 if shadows fall on it
layout(location = 11) in vec4 iMap;    // scale and offset from the second coordinates to the light map; 0 if there is none

out vec3 vWorld;
out vec3 vNormal;
out vec2 vUv;
out vec3 vMap;                         // the point on the light map, and 1 if there is one
out vec4 vColor;
out float vDepth;
out float vAlive;                      // 1 on anything moved by bones
out float vShaded;

vec4 skin(int texel) { return texelFetch(uSkins, ivec2(texel & 1023, texel >> 10), 0); }

void main()
{
    vec4 x = iX, y = iY, z = iZ;
    if (iSkin.x > 0.5)
    {
        x = y = z = vec4(0);
        int first = int(iSkin.x) - 1;
        for (int i = 0; i < 4; i++)
        {
            int at = first + int(aBones[i]) * 3;
            x += skin(at) * aWeights[i];
            y += skin(at + 1) * aWeights[i];
            z += skin(at + 2) * aWeights[i];
        }
    }
    vec4 p = vec4(aPosition, 1);
    vWorld = vec3(dot(x, p), dot(y, p), dot(z, p));
    vNormal = vec3(dot(x.xyz, aNormal), dot(y.xyz, aNormal), dot(z.xyz, aNormal));
    vAlive = min(iSkin.x, 1.0);
    vShaded = iSkin.y;
    vUv = aUv;
    vMap = vec3(aUv2 * iMap.xy + iMap.zw, iMap.x == 0.0 ? 0.0 : 1.0);
    vColor = aColor;
    vDepth = dot(vWorld - uEye.xyz, uEyeForward.xyz);
    gl_Position = uViewProjection * vec4(vWorld, 1);
}
