// A full-screen picture, unchanged or tinted.
#vertex
out vec2 at;
void main() { at = vec2(gl_VertexID % 2, gl_VertexID / 2) * 2.; gl_Position = vec4(at * 2. - 1., 0, 1); }
#fragment
in vec2 at;
uniform sampler2D _MainTex;
uniform vec4 _Color;
out vec4 result;
void main() { result = texture(_MainTex, at) * (_Color.a > 0. ? _Color : vec4(1)); }
