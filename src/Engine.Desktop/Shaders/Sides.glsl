//! filter
// What reaches an edge of the game's picture goes on beside it.

vec4 result(vec2 at) { return texture(source, vec2(.5, at.y)); }
