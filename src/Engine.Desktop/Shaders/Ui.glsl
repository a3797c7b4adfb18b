// Pictures and letters: a premultiplied texture times a straight colour.
#vertex
layout(location=0) in vec2 position;
layout(location=1) in vec2 uv;
layout(location=2) in vec4 color;
layout(location=3) in vec2 extra;
uniform vec2 halfSize;
out vec2 at; out vec4 tint; out vec2 inside;
void main() { at = uv; tint = color; inside = extra; gl_Position = vec4(position / halfSize, 0, 1); }
#fragment
in vec2 at; in vec4 tint; in vec2 inside;
uniform sampler2D _MainTex;
out vec4 result;
void main() { result = texture(_MainTex, at) * vec4(tint.rgb * tint.a, tint.a); }
