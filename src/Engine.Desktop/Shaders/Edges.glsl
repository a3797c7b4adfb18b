//! filter
// Softens the stairs of slanted edges where no several samples per pixel are drawn: a pixel at an edge is mixed with
// its neighbours along that edge.
float brightness(vec4 c) { return dot(c.rgb, vec3(.3, .59, .11)); }

vec4 result(vec2 at)
{
    ivec2 p = ivec2(gl_FragCoord.xy);
    vec4 centre = texelFetch(source, p, 0);
    float m = brightness(centre);
    float nw = brightness(texelFetch(source, p + ivec2(-1, 1), 0)), ne = brightness(texelFetch(source, p + 1, 0));
    float sw = brightness(texelFetch(source, p - 1, 0)), se = brightness(texelFetch(source, p + ivec2(1, -1), 0));
    float low = min(m, min(min(nw, ne), min(sw, se))), high = max(m, max(max(nw, ne), max(sw, se)));
    if (high - low < max(.06, high * .12)) return centre;

    vec2 along = vec2((sw + se) - (nw + ne), (nw + sw) - (ne + se));
    along = clamp(along / (min(abs(along.x), abs(along.y)) + .03), -2., 2.) * .25 / vec2(textureSize(source, 0));
    return .5 * (texture(source, at - along) + texture(source, at + along));
}
