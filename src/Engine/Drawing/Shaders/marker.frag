// A ring, a disc or a square on a flat quad, whose texture coordinates run from 0 to 1.
in vec2 vUv;
in vec4 vColor;
out vec4 color;

uniform vec4 _Color = vec4(1);
uniform vec4 _TintColor = vec4(1);
uniform float _Ring = 0.12;        // width as a share of the radius
uniform float _Fill = 0.18;        // strength inside the ring
uniform float _Rim = 0.0;          // pixels of white around the ring, for players who can't tell red from green grass
uniform float _Sector = 360.0;     // degrees, centred on the top of the quad
uniform float _Square = 0.0;       // 1 for the whole quad instead of the disc in it

void main()
{
    vec2 p = vUv * 2.0 - 1.0;
    float r = _Square > 0.5 ? max(abs(p.x), abs(p.y)) : length(p);
    float pixel = fwidth(r), soft = pixel * 1.5, edge = 1.0 - _Rim * pixel;
    float inside = 1.0 - smoothstep(1.0 - soft, 1.0, r);
    float ring = smoothstep(edge - _Ring - soft, edge - _Ring, r);
    float rim = min(_Rim, 1.0) * smoothstep(edge - pixel, edge, r);
    float angle = degrees(abs(atan(p.x, p.y)));
    if (angle * 2.0 > _Sector) discard;
    vec4 tint = _Color * _TintColor * vColor;
    color = vec4(mix(tint.rgb, vec3(1), rim), tint.a * inside * mix(_Fill * (0.4 + 0.6 * r), 1.0, ring));
}
