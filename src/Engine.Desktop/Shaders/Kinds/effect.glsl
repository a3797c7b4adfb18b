// Particles, trails and beams: write vec4 paint(), which returns a straight colour.
#ifdef VERTEX
layout(location=0) in vec3 position;
layout(location=1) in vec2 texturePlace;
layout(location=2) in vec4 vertexColour;
layout(location=3) in vec2 lightAndEdge;
out vec2 uv;
flat out vec2 manner;       // x: share that is added as light instead of covering; y: 0 hard, 1 soft disc, 2 soft band
out vec4 tint;
out vec3 world;
void main()
{
    uv = texturePlace;
    tint = vertexColour;
    world = position;
    manner = lightAndEdge;
    gl_Position = viewProjection * vec4(position, 1);
}
#else
in vec2 uv;
flat in vec2 manner;
in vec4 tint;
in vec3 world;
out vec4 colour;
uniform sampler2D _MainTex;
vec4 paint();
void main()
{
    vec4 c = paint();
    vec2 p = uv * 2. - 1.;
    if (manner.y > 1.5) c.a *= pow(max(0., 1. - abs(p.y)), 1.5);
    else if (manner.y > .5) c.a *= pow(max(0., 1. - length(p)), 1.7);
    colour = vec4(c.rgb * c.a, c.a * (1. - manner.x));
}
#endif
