// What a camera drew, shown inside the interface.
#vertex
layout(location=0) in vec2 position;
layout(location=1) in vec2 uv;
layout(location=2) in vec4 color;
uniform vec2 halfSize;
out vec2 at; out vec4 tint;
void main() { at = uv; tint = color; gl_Position = vec4(position / halfSize, 0, 1); }
#fragment
in vec2 at; in vec4 tint;
uniform sampler2D _Source;
uniform float _Gray;
out vec4 result;
void main()
{
    vec4 c = texture(_Source, at);
    c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(.3, .59, .11))), _Gray);
    result = c * vec4(tint.rgb * tint.a, tint.a);
}
