in vec2 vUv;
out vec4 color;

uniform vec4 _Corner = vec4(0);    // the direction of the lower left corner, and the vectors from there to the right and up
uniform vec4 _Right = vec4(0);
uniform vec4 _Up = vec4(0);
uniform vec4 _Blush = vec4(0);     // a band above the horizon, as strong as its alpha

void main()
{
    vec3 way = normalize(_Corner.xyz + _Right.xyz * vUv.x + _Up.xyz * vUv.y);
    float height = way.y;
    vec3 sky = mix(skyAt(way), _Blush.rgb, _Blush.a * (1.0 - smoothstep(0.0, 0.12, abs(height - 0.06))));
    float sun = max(0.0, -dot(way, uSunDirection.xyz));
    sky += uSunColor.rgb * (pow(sun, 8.0) * 0.12 + smoothstep(0.9985, 0.999, sun) * 0.6);
    color = vec4(sky, 1);
}
