//! ui
vec4 paint() { return sprite() * tint; }
