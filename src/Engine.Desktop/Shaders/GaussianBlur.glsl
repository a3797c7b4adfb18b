//! filter
//! pass small /_resolution
//! pass tall /_resolution
//! pass wide /_resolution
//! pass tall2 /_resolution
// Blurs everything: the picture behind a dialog. The coarser the resolution, the softer.
uniform float _resolution = 4., _Strength = 1., _Gray;
vec4 small(vec2 at) { return texture(source, at); }
vec4 tall(vec2 at) { return soft(_small, at, vec2(0, 1)); }
vec4 wide(vec2 at) { return soft(_tall, at, vec2(1, 0)); }
vec4 tall2(vec2 at) { return soft(_wide, at, vec2(0, 1.6)); }
vec4 result(vec2 at)
{
    vec4 c = mix(texture(source, at), soft(_tall2, at, vec2(1.6, 0)), _Strength);
    return vec4(mix(c.rgb, vec3(dot(c.rgb, vec3(.3, .59, .11))), _Gray), c.a);
}
