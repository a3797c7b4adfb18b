//! filter
// A picture of the window that gives way to what has come after it: first where the rule is bright.

uniform sampler2D _Rule;
uniform float _Strength, _Scale = 1.;
uniform vec4 _Part = vec4(1);

vec4 result(vec2 at)
{
    const float Soft = .5;
    float left = clamp((_Strength * (1. + Soft) - texture(_Rule, vec2(at.x, 1. - at.y)).r) / Soft, 0., 1.);
    return vec4(texture(source, (at - .5) * _Part.xy / _Scale + .5).rgb, 1) * left;
}
