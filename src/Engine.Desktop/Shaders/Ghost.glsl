//! filter
//! over
// A second picture, tinted by its brightness and wavering, over the first one.
uniform sampler2D _GhostTex, _GhostColorTex, _DistortionTex, _CoverTex;
uniform vec4 _ghostArea = vec4(0, 0, 1, 1), _distortionArea = vec4(0, 0, 1, 1);    // left, bottom, width, height
uniform float _smoothing, _luminanceRef, _distortionIntensity, _negative, _covered;
// Widths of the drawn picture and of what the ghost's camera sees, both for that of the game's own picture.
uniform float _Wide = 1., _breadth = 1.;
vec4 result(vec2 at)
{
    at.x = (at.x - .5) * _Wide + .5;
    vec2 waver = (texture(_DistortionTex, _distortionArea.xy + at * _distortionArea.zw).rg - .5) * _distortionIntensity;
    waver.x /= _breadth;
    at.x = (at.x - .5) / _breadth + .5;
    vec2 place = _ghostArea.xy + at * _ghostArea.zw + waver;
    vec2 pixel = 1. / vec2(textureSize(_GhostTex, 0));
    int reach = int(_smoothing);
    vec4 c = vec4(0);
    for (int y = -reach; y <= reach; y++) for (int x = -reach; x <= reach; x++) c += texture(_GhostTex, place + vec2(x, y) * pixel);
    c /= float((reach * 2 + 1) * (reach * 2 + 1));
    vec3 straight = c.a > 0. ? c.rgb / c.a : vec3(0);
    if (_negative > .5) straight = 1. - straight;
    vec4 ink = texture(_GhostColorTex, vec2(clamp(dot(straight, vec3(.3, .59, .11)) + _luminanceRef, .002, .998), .5));
    float seen = c.a * ink.a;
    if (abs(at.x - .5) > .5) seen = 0.;
    if (_covered > .5) seen *= 1. - texture(_CoverTex, at).a;
    return blendable(vec4(straight * ink.rgb, seen));
}
