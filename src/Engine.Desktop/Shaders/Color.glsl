//! filter
//! over
// One colour over the whole view, blended as the material says.
uniform vec4 _color = vec4(1, 1, 1, .5);
vec4 result(vec2 at) { return blendable(_color); }
