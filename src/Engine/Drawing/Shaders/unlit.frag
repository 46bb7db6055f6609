in vec2 vUv;
in vec4 vColor;
out vec4 color;

uniform vec4 _Color = vec4(1);
uniform vec4 _TintColor = vec4(1);
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST = vec4(1, 1, 0, 0);
uniform float _Round = 0.0;        // 0 the whole quad, 1 a soft disc in it

void main()
{
    color = texture(_MainTex, vUv * _MainTex_ST.xy + _MainTex_ST.zw) * _Color * _TintColor * vColor;
    if (_Round > 0.0) color.a *= mix(1.0, 1.0 - smoothstep(0.2, 1.0, length(vUv * 2.0 - 1.0)), _Round);
    if (color.a < 0.004) discard;
}
