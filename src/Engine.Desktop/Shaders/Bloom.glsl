//! filter
//! pass bright /4
//! pass tall0 /4
//! pass glare0 /4
//! pass tall1 /8
//! pass glare1 /8
//! pass tall2 /8
//! pass glare2 /8
// Bright places glow: cut out above a threshold, blurred at three sizes, added back.
uniform float _threshold = .8, _gain = 1., _gaussNum = 3.;

vec4 bright(vec2 at)
{
    // Four reads between pixels see all sixteen that this one stands for.
    vec2 pixel = 1. / vec2(textureSize(source, 0));
    vec3 c = .25 * (texture(source, at - pixel).rgb + texture(source, at + pixel).rgb
        + texture(source, at + vec2(-pixel.x, pixel.y)).rgb + texture(source, at + vec2(pixel.x, -pixel.y)).rgb);
    return vec4(c * smoothstep(_threshold, _threshold + .25, max(c.r, max(c.g, c.b))), 1);
}
vec4 tall0(vec2 at) { return soft(_bright, at, vec2(0, 1)); }
vec4 glare0(vec2 at) { return soft(_tall0, at, vec2(1, 0)); }
vec4 tall1(vec2 at) { return soft(_glare0, at, vec2(0, 2)); }
vec4 glare1(vec2 at) { return soft(_tall1, at, vec2(1, 0)); }
vec4 tall2(vec2 at) { return soft(_glare1, at, vec2(0, 2)); }
vec4 glare2(vec2 at) { return soft(_tall2, at, vec2(1, 0)); }

vec4 result(vec2 at)
{
    vec4 c = texture(source, at);
    vec3 glare = texture(_glare0, at).rgb;
    if (_gaussNum > 1.5) glare += texture(_glare1, at).rgb;
    if (_gaussNum > 2.5) glare += texture(_glare2, at).rgb;
    // Light fills what is left to white, so that bright skies do not burn out.
    return vec4(c.rgb + glare / max(_gaussNum, 1.) * _gain * (1. - c.rgb * .7), c.a);
}
