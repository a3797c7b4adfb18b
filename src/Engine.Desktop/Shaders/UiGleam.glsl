//! ui
// A band of light that runs over the bright parts of a picture, from the left to the right.
uniform float _Progress;
vec4 paint()
{
    const float Width = .06, Lean = .08;
    float away = abs(place.x - Lean * place.y - mix(-Width, 1. + Width, _Progress)) / Width;
    return vec4(sprite().g * tint.a * .75 * smoothstep(1., 0., away));
}
