// Towards a colour and towards grey.
#vertex
out vec2 at;
void main() { at = vec2(gl_VertexID % 2, gl_VertexID / 2) * 2.; gl_Position = vec4(at * 2. - 1., 0, 1); }
#fragment
in vec2 at;
uniform sampler2D _MainTex;
uniform vec4 _Color;
uniform float _Gray;
out vec4 result;
void main()
{
    vec4 c = texture(_MainTex, at);
    c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(.3, .59, .11))), _Gray);
    result = vec4(mix(c.rgb, _Color.rgb, _Color.a), c.a);
}
