//! ui
// What a camera drew, shown inside the interface.
uniform sampler2D _Source;
uniform float _Gray;
// A shadow lies between two heights of the picture, from 0 to 1.
uniform float _ShadowValStart, _ShadowValEnd;
vec4 paint()
{
    const float Edge = .1;
    vec4 c = texture(_Source, uv);
    float shadow = smoothstep(_ShadowValStart - Edge, _ShadowValStart, uv.y)
        * (1. - smoothstep(_ShadowValEnd, _ShadowValEnd + Edge, uv.y))
        * clamp((_ShadowValEnd - _ShadowValStart) / Edge, 0., 1.);
    c.rgb *= mix(vec3(1.), vec3(.31, .28, .38), shadow);
    return vec4(mix(c.rgb, vec3(dot(c.rgb, vec3(.3, .59, .11))), _Gray), c.a) * tint;
}
