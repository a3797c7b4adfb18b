//! ui
// A cover with up to three round holes. Places and sizes are units from the cover's middle.
uniform vec4 _Color = vec4(0, 0, 0, 1), _Area = vec4(1080, 1920, 0, 0);
uniform float _PosX, _PosY, _Pos1X, _Pos1Y, _Pos2X, _Pos2Y, _Size, _Size1, _Size2, _Alpha = 1.;
float hole(float x, float y, float radius) { return radius <= 0. ? 0. : 1. - smoothstep(-3., 3., length((place - .5) * _Area.xy - vec2(x, y)) - radius); }
vec4 paint()
{
    float open = max(hole(_PosX, _PosY, _Size), max(hole(_Pos1X, _Pos1Y, _Size1), hole(_Pos2X, _Pos2Y, _Size2)));
    float a = _Color.a * _Alpha * (1. - open);
    return vec4(_Color.rgb * a, a) * tint.a;
}
