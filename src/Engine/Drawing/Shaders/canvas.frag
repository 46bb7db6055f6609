in vec2 vUv;
in vec4 vColor;
out vec4 color;

uniform sampler2D _MainTex;
uniform vec4 _Color = vec4(1);
uniform float _Gray = 0.0;

void main()
{
    color = texture(_MainTex, vUv) * vColor * _Color;
    color.rgb = mix(color.rgb, vec3(dot(color.rgb, vec3(0.3, 0.59, 0.11))), _Gray);
}
