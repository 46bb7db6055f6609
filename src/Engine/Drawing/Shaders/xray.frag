in vec3 vWorld;
in vec3 vNormal;
out vec4 color;

uniform vec4 _MaskColor = vec4(0.35, 0.75, 1, 0.6);

// Brighter at the rim, so that the hidden figure keeps its shape.
void main()
{
    float rim = 1.0 - abs(dot(normalize(vNormal), normalize(uEye.xyz - vWorld)));
    color = vec4(_MaskColor.rgb, _MaskColor.a * (0.35 + 0.65 * rim));
}
