//! mesh
//! cut
// Houses, trees, flags and people around the ring. They fill most of the picture, so light, air and movement are reckoned at
// their corners, and nothing but the step between light and shade at each pixel.
#ifdef VERTEX
uniform float _Cheer;       // how much the people are beside themselves, 0 to 1
uniform float _Flinch;      // how much a blow has startled them
uniform float _Wind = 1.;   // 0 when flags hang
uniform vec4 _Stage = vec4(0, 0, 0, 1); // the plane in which people are looked at: nothing stands before it
out vec4 painted;           // a: light
out vec3 air;
void shape()
{
    // uv: where in its movement a thing is, and whether it rocks, is alive, or follows the wind.
    float wave = sin(time.x * 2.1 + uv.x);
    float leap = mix(.06 + .06 * wave, .45 + .55 * abs(sin(time.x * 6. + uv.x)), clamp(_Cheer * 1.4 - .4 * fract(uv.x * 1.7), 0., 1.));
    vec3 way = mat3(_World) * outline;
    // Cloth hangs when there is no wind. In it, waves run outwards along it; a sail heaves with its hull.
    vec3 hung = way * (1. - _Wind * (.94 + .06 * wave)) + cross(vec3(0, 1, 0), way) * .14 * _Wind * sin(time.x * 5.2 + uv.x - 3. * length(way));
    world += uv.y > 1.5 ? hung + vec3(0, fract(uv.y) * wave, 0) : way * (uv.y > .5 ? leap : wave);
    // People sway, each in his own time, and lean back from a heavy blow: their heads furthest.
    if (uv.y > .5 && uv.y < 1.5)
    {
        float height = clamp(position.y, 0., 2.), startled = clamp(_Flinch * 1.5 - .5 * fract(uv.x * 2.3), 0., 1.);
        vec3 back = mat3(_World) * normalize(vec3(position.x, 0, position.z));
        world += height * (cross(vec3(0, 1, 0), back) * .022 * sin(time.x * 1.3 + uv.x * 3.) + back * .14 * startled);
        world.y -= height * .06 * startled;
    }
    gl_Position = viewProjection * vec4(world, 1);
    // Beside them, where a wide picture shows more, the place stays as it is.
    vec3 from = world - eye.xyz;
    float aside = abs(dot(from, cross(_Stage.xyz, vec3(0, 1, 0))));
    gl_ClipDistance[0] = max(dot(vec4(world, 1), _Stage), aside - .4 - .4 * dot(from, _Stage.xyz));
    // A line around somebody: thinner than a pixel it would be a row of dots, so it becomes paler and not thinner.
    bool isLine = tint.a > .5 && tint.a < .9;
    vec3 tone = tint.rgb;
    if (isLine)
    {
        float pixels = .011 * eye.w * picture.y / (2. * gl_Position.w), missing = max(1.3 - pixels, 0.);
        vec2 away = (viewProjection * vec4(worldNormal, 0)).xy * picture.xy;
        gl_Position.xy += away / max(length(away), 1e-4) * missing * 2. / picture.xy * gl_Position.w;
        tone = mix(sqrt(tint.rgb / vec3(.50, .40, .58)), tint.rgb, min(pixels / 1.3, 1.));
    }
    float light = isLine ? -1. : dot(normalize(worldNormal), lightDirection.xyz);
    float far = 1. - exp(-max(length(eye.xyz - world) - 8., 0.) * hazeColour.w);
    // What hangs below the ring sinks into the clouds.
    far = mix(far, 1., smoothstep(-1., -7., world.y) * .85 * step(.0001, hazeColour.w));
    // Without alpha: a light of its own.
    painted = tint.a < .5 ? vec4(tint.rgb * 1.08, 9) : vec4(tone, light);
    // Muted a little: whoever fights stands out from those who watch.
    float veil = .2 * step(.0001, hazeColour.w) * step(.5, tint.a);
    painted.rgb = mix(painted.rgb, hazeColour.rgb * .78, veil) * (1. - far) * time.yzw;
    air = hazeColour.rgb * far * time.yzw;
}
#else
in vec4 painted;
in vec3 air;
vec4 paint() { return vec4(painted.rgb * (painted.a > 8. ? vec3(1) : mix(shadeTint.rgb * 1.08, sunTint.rgb, clamp(painted.a * 5. - .5, 0., 1.))) + air, 1); }
#endif
