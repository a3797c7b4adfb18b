//! effect
// Particles whose pattern runs through one cell of a sheet and begins again at the cell's own edge.
uniform sampler2D _MainTex;
uniform float _min_range_u, _max_range_u = 1., _min_range_v, _max_range_v = 1.;
uniform vec4 _scroll;           // cells per second to the right and up
vec4 paint()
{
    // The ranges count from the sheet's lower edge, pictures from their upper one.
    vec2 from = vec2(_min_range_u, 1. - _max_range_v), size = vec2(_max_range_u - _min_range_u, _max_range_v - _min_range_v);
    vec2 cell = (uv - from) / size;
    // Read by the unbroken place: at the seam the smallest mipmap would show.
    vec4 c = textureLod(_MainTex, from + fract(cell + vec2(-_scroll.x, _scroll.y) * time.x) * size, 0.);
    // The pattern fades before the cell's ends, so that nobody sees where it begins.
    vec2 ends = smoothstep(0., .25, cell) * smoothstep(1., .75, cell);
    return vec4(c.rgb / max(c.a, .001), c.a * ends.x * ends.y) * tint;
}
