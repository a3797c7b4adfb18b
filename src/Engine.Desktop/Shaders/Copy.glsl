//! filter
vec4 result(vec2 at) { return texture(source, at); }
