//! filter
//! over
// A colour, or a row of colours, that fades around a centre or along a direction.
uniform sampler2D _colorTex;            // 256 x 1, from the end to the start
uniform vec4 _color = vec4(1, 1, 1, .5), _center = vec4(.5, .5, 0, 0), _dir = vec4(0, 1, 0, 0);
/* How many times as wide as the game's picture the surface is: colours lie where they lie in that. */
uniform float _Wide = 1.;
uniform float _start, _end = 1., _fade = 1., _gradation, _linear, _rotate;
vec4 result(vec2 at)
{
    vec2 p = vec2((at.x - .5) * _Wide + .5, at.y) - _center.xy;
    p = vec2(cos(_rotate) * p.x - sin(_rotate) * p.y, sin(_rotate) * p.x + cos(_rotate) * p.y);
    float way = _linear > .5 ? dot(p, _dir.xy) + .5 : length(p);
    float share = clamp((way - _start) / max(_end - _start, 1e-4), 0., 1.);
    vec4 c = _gradation > .5 ? texture(_colorTex, vec2((1. - share) * .996 + .002, .5)) : vec4(_color.rgb, _color.a * share);
    return blendable(vec4(c.rgb, c.a * _fade));
}
