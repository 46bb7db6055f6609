// Darkens the edge of whatever is in front of something else.
in vec2 vUv;
out vec4 color;

uniform sampler2D _MainTex;        // the depths of what has been drawn
uniform vec4 _DepthRange = vec4(0.3, 1000, 0, 0);

float metresAt(vec2 offset) { return metres(texture(_MainTex, vUv + offset * uScreen.zw).r, _DepthRange.xy); }

void main()
{
    float here = metresAt(vec2(0));
    float around = metresAt(vec2(1, 0)) + metresAt(vec2(-1, 0)) + metresAt(vec2(0, 1)) + metresAt(vec2(0, -1));
    float bend = around / here - 4.0;
    // A fainter line beside it, on what lies behind, hides the steps of a slanted one.
    float line = 0.65 * smoothstep(0.002, 0.01, bend) + 0.3 * smoothstep(0.005, 0.02, -bend);
    if (line <= 0.0) discard;
    color = vec4(0, 0, 0, line);
}
