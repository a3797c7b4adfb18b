//! effect
// Particles with the pattern of one cell of a sheet. It runs on, begins again at the cell's own edge, and can waver as things do above a fire.
uniform float _min_range_u, _max_range_u = 1., _min_range_v, _max_range_v = 1.;
uniform vec4 _scroll;           // cells per second to the right and up
uniform float _distortionScrollSpeedU, _distortionScrollSpeedV, _distortionIntensity;
vec4 paint()
{
    // The ranges count from the sheet's lower edge, pictures from their upper one.
    vec2 from = vec2(_min_range_u, 1. - _max_range_v), size = vec2(_max_range_u - _min_range_u, _max_range_v - _min_range_v);
    vec2 waves = uv * 3. + vec2(_distortionScrollSpeedU, _distortionScrollSpeedV) * time.x, place = uv;
    if (_distortionIntensity > 0.) place += (vec2(noise(waves), noise(waves + 17.3)) - .5) * _distortionIntensity;
    place = fract(place + vec2(-_scroll.x, _scroll.y) * time.x);
    // Read by the unbroken place: at the seam the smallest mipmap would show.
    vec4 c = textureLod(_MainTex, from + clamp(place, .01, .99) * size, 0.);
    // The pattern fades before the picture's ends, so that nobody sees where it begins.
    vec2 ends = smoothstep(0., .25, uv) * smoothstep(1., .75, uv);
    return vec4(c.rgb / max(c.a, .001), c.a * ends.x * ends.y) * tint;
}
