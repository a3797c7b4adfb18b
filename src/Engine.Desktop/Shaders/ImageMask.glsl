//! ui
// A picture, seen only where its mask is.
uniform sampler2D _MaskTex;
vec4 paint() { return sprite() * tint * texture(_MaskTex, vec2(place.x, 1. - place.y)).a; }
