//! ui
//! turning
vec4 paint() { return sprite() * tint; }
