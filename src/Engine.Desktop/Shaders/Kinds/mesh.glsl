// Solid surfaces: write vec4 paint(), and void shape() when more than the place is needed.
#ifdef VERTEX
layout(location=0) in vec3 position;
layout(location=1) in vec3 normal;
layout(location=2) in vec3 outline;
layout(location=3) in vec2 texturePlace;
layout(location=4) in vec4 vertexColour;
uniform mat4 _World;
out vec3 world, worldNormal, shadowPlace;
out vec2 uv;
out vec4 tint;
void shape();
void main()
{
    world = (_World * vec4(position, 1)).xyz;
    worldNormal = mat3(_World) * normal;
    uv = texturePlace;
    tint = vertexColour;
    shadowPlace = (shadowProjection * vec4(world + normalize(worldNormal) * .015, 1)).xyz * .5 + .5;
    gl_Position = viewProjection * vec4(world, 1);
    shape();
}
#else
in vec3 world, worldNormal, shadowPlace;
in vec2 uv;
in vec4 tint;
out vec4 colour;
uniform sampler2DShadow shadowMap;

/* 0 in the shadow of something, 1 in the light. */
float sunlight()
{
    if (lightDirection.w < .5) return 1.;
    return texture(shadowMap, vec3(shadowPlace.xy, shadowPlace.z - .0005));
}

vec3 hazed(vec3 c) { return mix(c, hazeColour.rgb, 1. - exp(-max(length(eye.xyz - world) - 8., 0.) * hazeColour.w)); }

vec4 paint();
void main() { colour = paint(); }
#endif
