in vec2 vUv;
out vec4 color;

uniform sampler2D _MainTex;
uniform float _LuminosityAmount = 0.0;
uniform float _Blur = 0.0;         // radial, in parts of the picture

void main()
{
    vec3 seen = texture(_MainTex, vUv).rgb;
    if (_Blur > 0.0)
    {
        for (int i = 1; i < 8; i++) seen += texture(_MainTex, mix(vUv, vec2(0.5), _Blur * float(i) / 8.0)).rgb;
        seen /= 8.0;
    }
    color = vec4(mix(seen, vec3(dot(seen, vec3(0.3, 0.59, 0.11))), _LuminosityAmount), 1);
}
