// Particles, trails and beams: a soft picture in any colour.
#vertex
layout(location=0) in vec3 position;
layout(location=1) in vec2 uv;
layout(location=2) in vec4 color;
uniform mat4 viewProjection;
out vec2 at; out vec4 tint;
void main() { at = uv; tint = color; gl_Position = viewProjection * vec4(position, 1); }
#fragment
in vec2 at; in vec4 tint;
uniform sampler2D _MainTex;
uniform float _HasTexture;
out vec4 result;
void main()
{
    vec4 c = _HasTexture > .5 ? texture(_MainTex, at) : vec4(1);
    result = c * vec4(tint.rgb * tint.a, tint.a);
}
