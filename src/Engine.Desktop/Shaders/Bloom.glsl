//! filter
//! over light
//! pass bright /8
//! pass tall /8
//! pass glare /8
// Bright places glow: cut out above a threshold, blurred, added to the picture. Each pass waits for the one before it, which
// costs more than what is drawn in such small pictures: there are as few as possible.
uniform float _threshold = .8, _gain = 1., _gaussNum = 3.;

vec4 bright(vec2 at)
{
    // Sixteen reads between pixels see all 64 that this one stands for, so that sparks do not flicker.
    vec2 pixel = 1. / vec2(textureSize(source, 0));
    vec3 sum = vec3(0);
    for (int y = -3; y <= 3; y += 2)
        for (int x = -3; x <= 3; x += 2)
        {
            vec3 c = texture(source, at + vec2(x, y) * pixel).rgb;
            sum += c * smoothstep(_threshold, _threshold + .25, max(c.r, max(c.g, c.b)));
        }
    return vec4(sum / 16., 1);
}
vec4 tall(vec2 at) { return soft(_bright, at, vec2(0, .7 + .25 * _gaussNum)); }
vec4 glare(vec2 at) { return soft(_tall, at, vec2(.7 + .25 * _gaussNum, 0)); }

vec4 result(vec2 at) { return vec4(texture(_glare, at).rgb * _gain, 0); }
