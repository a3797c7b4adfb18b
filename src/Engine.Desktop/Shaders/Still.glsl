//! filter
// A picture of the window that fades over what has come after it.

uniform float _Strength;

vec4 result(vec2 at) { return vec4(texture(source, at).rgb, 1) * _Strength; }
