//! filter
// What reaches an edge of the game's picture goes on beside it.

/* Where the window ends: 0 or 1. From there it grows as clear as it was, if it fades at all. */
uniform float _End, _Fade;

vec4 result(vec2 at) { return texture(source, vec2(.5, at.y)) * mix(1., smoothstep(0., 1., abs(at.x - _End)), _Fade); }
