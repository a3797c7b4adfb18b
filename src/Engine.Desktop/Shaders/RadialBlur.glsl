// Speed towards a point: the picture is drawn out away from it.
#vertex
out vec2 at;
void main() { at = vec2(gl_VertexID % 2, gl_VertexID / 2) * 2.; gl_Position = vec4(at * 2. - 1., 0, 1); }
#fragment
in vec2 at;
uniform sampler2D _MainTex;
uniform vec4 _Center;
uniform float _Strength;
out vec4 result;
void main()
{
    vec2 way = (_Center.xy - at) * _Strength;
    vec4 sum = vec4(0);
    for (int i = 0; i < 8; i++) sum += texture(_MainTex, at + way * (i / 8.));
    result = sum / 8.;
}
