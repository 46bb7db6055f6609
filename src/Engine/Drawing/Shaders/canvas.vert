layout(location = 0) in vec2 aPosition;
layout(location = 2) in vec2 aUv;
layout(location = 4) in vec4 aColor;

out vec2 vUv;
out vec4 vColor;
out vec2 vPixel;

void main()
{
    vUv = aUv;
    vColor = aColor;
    vPixel = aPosition;
    gl_Position = vec4(aPosition * uScreen.zw * 2.0 - 1.0, 0, 1);
}
