// One direction of a soft blur; drawn twice for a round one.
#vertex
out vec2 at;
void main() { at = vec2(gl_VertexID % 2, gl_VertexID / 2) * 2.; gl_Position = vec4(at * 2. - 1., 0, 1); }
#fragment
in vec2 at;
uniform sampler2D _MainTex;
uniform vec4 _Step;
out vec4 result;
void main()
{
    vec4 sum = texture(_MainTex, at) * .227;
    float weight[4] = float[](.1945, .1216, .054, .0162);
    for (int i = 0; i < 4; i++) sum += (texture(_MainTex, at + _Step.xy * (i + 1)) + texture(_MainTex, at - _Step.xy * (i + 1))) * weight[i];
    result = sum;
}
