//! filter
// Speed towards a point: the picture is drawn out away from it.
uniform float _blurPower = 40., _samples = 12., _noise;
uniform vec4 _blurCenter = vec4(.5, .5, 0, 0);
vec4 result(vec2 at)
{
    // A power of 100 reaches a quarter of the way to the centre.
    vec2 way = (_blurCenter.xy - at) * _blurPower * .0025;
    float start = _noise * hash(at * picture.xy);
    vec4 sum = vec4(0);
    int count = int(_samples);
    for (int i = 0; i < count; i++) sum += texture(source, at + way * (float(i) + start) / float(count));
    return sum / float(count);
}
