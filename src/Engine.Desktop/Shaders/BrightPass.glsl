// What shines brighter than a threshold.
#vertex
out vec2 at;
void main() { at = vec2(gl_VertexID % 2, gl_VertexID / 2) * 2.; gl_Position = vec4(at * 2. - 1., 0, 1); }
#fragment
in vec2 at;
uniform sampler2D _MainTex;
uniform float _Threshold, _Gain;
out vec4 result;
void main() { vec3 c = texture(_MainTex, at).rgb; float l = max(c.r, max(c.g, c.b)); result = vec4(c * smoothstep(_Threshold, 1., l) * _Gain, 0); }
