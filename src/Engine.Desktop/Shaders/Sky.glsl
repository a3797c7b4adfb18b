// A painted sky all around, behind everything.
#vertex
uniform mat4 inverseViewProjection;
out vec3 direction;
void main()
{
    vec2 corner = vec2(gl_VertexID % 2, gl_VertexID / 2) * 4. - 1.;
    vec4 far = inverseViewProjection * vec4(corner, 1, 1);
    direction = far.xyz / far.w;
    gl_Position = vec4(corner, 1, 1);
}
#fragment
in vec3 direction;
uniform sampler2D _MainTex;
uniform vec3 eye;
uniform float stageLight;
out vec4 result;
void main()
{
    vec3 d = normalize(direction - eye);
    vec2 uv = vec2(atan(d.x, d.z) / 6.28318 + .5, .5 - asin(clamp(d.y, -1., 1.)) / 3.14159);
    result = vec4(textureLod(_MainTex, uv, 0.).rgb * mix(vec3(.42, .36, .72), vec3(1), stageLight), 1);
}
