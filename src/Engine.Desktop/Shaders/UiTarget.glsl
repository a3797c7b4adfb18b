//! ui
// What a camera drew, shown inside the interface.
uniform sampler2D _Source;
uniform float _Gray;
vec4 paint()
{
    vec4 c = texture(_Source, uv);
    return vec4(mix(c.rgb, vec3(dot(c.rgb, vec3(.3, .59, .11))), _Gray), c.a) * tint;
}
