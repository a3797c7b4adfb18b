//! ui
// Smoke or water: two layers of noise pass each other, and only where they are thick enough something is seen.
uniform sampler2D _NoiseTex;
// xy: how often the noise fits into the element. zw: how often it passes by while _Progress goes from 0 to 1.
uniform vec4 _Way;
// What is thinner isn't seen; _Rise is added up to the upper edge.
uniform float _Progress, _Cutoff, _Rise;
vec4 paint()
{
    const float Edge = .16;
    vec2 at = place * _Way.xy - _Way.zw * _Progress;
    float thickness = (texture(_NoiseTex, at).a + texture(_NoiseTex, at * 2. + _Way.zw * _Progress).a) * .5;
    float limit = _Cutoff + _Rise * place.y;
    return tint * smoothstep(limit, limit + Edge, thickness);
}
