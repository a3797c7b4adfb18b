//! ui
// Covers dark parts of the rule picture first and bright ones last.
uniform sampler2D _RuleTex;
uniform float _Strength = 1., _Vague = .2;
vec4 paint()
{
    float rule = texture(_RuleTex, vec2(place.x, 1. - place.y)).r;
    return sprite() * tint * clamp((_Strength * (1. + _Vague) - rule) / max(_Vague, 1e-3), 0., 1.);
}
