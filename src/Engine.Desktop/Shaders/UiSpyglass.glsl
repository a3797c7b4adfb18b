//! ui
// What a camera drew, seen through a spyglass: round, with a brass rim and lines that tremble.
uniform sampler2D _Source;
uniform float _Clock;
vec4 paint()
{
    const float Radius = .29, Rim = .013, Soft = .002;
    vec2 size = vec2(textureSize(_Source, 0));
    float away = length((uv - vec2(.5, .56)) * size / size.y);
    float tremble = sin(uv.y * 210. + _Clock * 11.) * .0012 + step(.965, fract(uv.y * 2.5 - _Clock * .5)) * .008;
    vec4 c = texture(_Source, uv + vec2(tremble, 0));
    vec3 seen = c.rgb + mix(vec3(.86, .93, .98), vec3(.5, .7, .93), uv.y) * (1. - c.a);
    seen *= (.95 + .05 * sin(uv.y * 900.)) * (1. - .4 * smoothstep(Radius * .6, Radius, away));
    float inside = 1. - smoothstep(Radius - Soft, Radius, away);
    float rim = smoothstep(Radius - Soft, Radius, away) * (1. - smoothstep(Radius + Rim, Radius + Rim + Soft, away));
    return (vec4(seen, 1) * inside + vec4(.85, .62, .26, 1) * rim) * tint;
}
