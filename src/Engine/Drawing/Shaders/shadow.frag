// Only depth is written. Whatever lit.frag leaves out casts no shadow.
#ifdef HOLES
in vec3 vWorld;
in vec2 vUv;

uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST = vec4(1, 1, 0, 0);
uniform float _Cutoff = 0.0;
uniform sampler2D _DissolveSrc;    // noise
uniform float _Amount = 0.0;
#endif

void main()
{
#ifdef HOLES
    if (texture(_MainTex, vUv * _MainTex_ST.xy + _MainTex_ST.zw).a < _Cutoff) discard;
    if (texture(_DissolveSrc, dissolvePoint(vUv, vWorld)).r < _Amount) discard;
#endif
}
