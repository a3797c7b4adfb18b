//! filter
//! pass level /2
//! pass tall /_quality
//! pass wide /_quality
// A soft glow over the whole picture: a copy with other levels, blurred, laid back over it.
uniform sampler2D _levelTexture;        // 256 x 1: brightness to colour
uniform float _quality = 4., _blendRate = 1., _blendThreshold, _gaussParam[13];

vec4 level(vec2 at)
{
    vec4 c = texture(source, at);
    return vec4(texture(_levelTexture, vec2(dot(c.rgb, vec3(.3, .59, .11)) * .996 + .002, .5)).rgb * c.rgb, c.a);
}

vec4 weighted(sampler2D picture, vec2 at, vec2 direction)
{
    vec2 pixel = direction / vec2(textureSize(picture, 0));
    int reach = int(12. / max(_quality, 1.) + .5);
    vec4 sum = texture(picture, at) * _gaussParam[0];
    for (int i = 1; i <= reach; i++) sum += (texture(picture, at + pixel * i) + texture(picture, at - pixel * i)) * _gaussParam[i];
    return sum;
}
vec4 tall(vec2 at) { return weighted(_level, at, vec2(0, 1)); }
vec4 wide(vec2 at) { return weighted(_tall, at, vec2(1, 0)); }

vec4 result(vec2 at)
{
    vec4 c = texture(source, at);
    vec3 glow = max(texture(_wide, at).rgb - _blendThreshold, 0.);
    return vec4(mix(c.rgb, 1. - (1. - c.rgb) * (1. - glow), _blendRate), c.a);
}
