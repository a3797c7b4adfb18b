// Particles, trails and beams: write vec4 paint(), which returns a straight colour.
#ifdef VERTEX
layout(location=0) in vec3 position;
layout(location=1) in vec2 texturePlace;
layout(location=2) in vec4 vertexColour;
out vec2 uv;
out vec4 tint;
out vec3 world;
void main()
{
    uv = texturePlace;
    tint = vertexColour;
    world = position;
    gl_Position = viewProjection * vec4(position, 1);
}
#else
in vec2 uv;
in vec4 tint;
in vec3 world;
out vec4 colour;
uniform sampler2D _MainTex;
vec4 paint();
void main()
{
    vec4 c = paint();
    colour = vec4(c.rgb * c.a, c.a);
}
#endif
