//! mesh
//! then ToonOutline
//! double
//! rare _AddBlendRate _MulBlendRate _AuraFlag _StatusColor _OverrideColor _CharaPos _ShadingTex _SoftShadow
//! rich _EnvelopTex
//! card _ReflectionTex
// Fighters: palette colours in two soft steps of light, a rim from behind, faces as drawn pictures.
uniform sampler2D _ColorTblTex;     // rows: base + gloss, shade + sheen, tip + own light
#ifdef VERTEX
out vec3 baseColour, shadeColour;
out vec4 finish;                    // gloss, darkness of folds, sheen, own light
out float head;
void shape()
{
    int column = int(tint.a * 255. + .5);
    vec4 base = texelFetch(_ColorTblTex, ivec2(column, 0), 0);
    vec4 shade = texelFetch(_ColorTblTex, ivec2(column, 1), 0);
    vec4 tip = texelFetch(_ColorTblTex, ivec2(column, 2), 0);
    head = tint.g;
    float share = head > .5 ? 0. : texturePlace.x;
    baseColour = mix(base.rgb, tip.rgb, share);
    shadeColour = shade.rgb * mix(vec3(1), tip.rgb / max(base.rgb, vec3(.04)), share);
    finish = vec4(base.a, 1. - tint.r, shade.a, tip.a);
}
#else
in vec3 baseColour, shadeColour;
in vec4 finish;
in float head;
uniform sampler2D _FaceTex;         // faces: 5 x 3 expressions; clothes: folds of the left half, pale and accent-coloured patterns, folds of the right half
uniform vec4 _ColorTblTex_3_0, _ColorTblTex_3_1, _ColorTblTex_7_0, _ColorTblTex_7_1;
uniform float _Expression, _Mouth = -1., _Opacity = 1.;
uniform vec4 _RimColor = vec4(0), _LitDir = vec4(0);
#ifndef PLAIN
uniform float _SoftShadow;
uniform sampler2D _ShadingTex;      // other colours: from dark to light, and from the middle to the edge
uniform float _AddBlendRate, _MulBlendRate, _AuraFlag, _AuraBrightness = 1., _AuraScale = 6., _AuraSpeedX, _AuraSpeedY = 1.,
    _AuraOpacity = 1., _AuraEdge = .5, _AuraRimPower = 1., _AuraThreshold = .5, _ElapsedTime, _CharaPos;
uniform vec4 _StatusColor = vec4(0), _OverrideColor = vec4(0), _LightToonDir = vec4(0), _LightToonColor = vec4(1), _AuraColor2 = vec4(1), _AuraColorR = vec4(1);

#ifdef RICH
uniform sampler2D _EnvelopTex;      // what polished metal mirrors: the sky of the place,
uniform sampler2D _ReflectionTex;   // or a picture of the figure's own; both show the whole circle

vec3 mirrored(vec3 way)
{
    vec2 at = skyPlace(way);
    if (textureSize(_ReflectionTex, 0).x > 1) return textureLod(_ReflectionTex, at, 0.).rgb;
    // Half as dark as the place: the thing itself does not grow dark at all.
    return textureLod(_EnvelopTex, at, 0.).rgb * (.5 + .5 * time.yzw);
}
#endif

/* As near as in a portrait the grain of the map would fray every edge on steep cloth. */
float softSunlight()
{
    float light = sunlight();
    if (_SoftShadow < .5 || lightDirection.w < .5) return light;
    vec2 grain = 1.6 / vec2(textureSize(shadowMap, 0));
    for (int i = 0; i < 8; i++)
    {
        float turn = float(i) * 2.4;
        vec2 aside = vec2(cos(turn), sin(turn)) * grain * sqrt(float(i + 1) / 2.);
        light += texture(shadowMap, vec3(shadowPlace.xy + aside, shadowPlace.z - .0005));
    }
    return smoothstep(.15, .85, light / 9.);
}
#else
float softSunlight() { return sunlight(); }
#endif

vec4 paint()
{
    // A cape that a blow has turned inside out shows its other side, not a hole.
    vec3 n = normalize(gl_FrontFacing ? worldNormal : -worldNormal), toEye = normalize(eye.xyz - world), base = baseColour, shade = shadeColour;
    bool onHead = head > .5;
    // Whoever has the sun behind him is still lit from where he is looked at, his face most of all: it has to be read.
    vec3 toLight = normalize(dot(_LitDir.xyz, _LitDir.xyz) > .01 ? _LitDir.xyz : lightDirection.xyz + toEye * (onHead ? 1.1 : .5));
    // One read serves both kinds of picture: reading twice costs more than choosing the place. The whole head chooses alike, or
    // the blurred middle of all faces would show as dashes along the edge of the face.
    bool onFace = onHead && uv.x > 0. && uv.x < 1. && uv.y > 0. && uv.y < 1.;
    // Below the nose and the eyes another face may speak: eyes blink and lips move each for themselves. The corners of the widest
    // laugh lie within, or they would stay beside the lips like sores.
    bool onMouth = _Mouth > -.5 && uv.y > .62 + .5 * max(abs(uv.x - .5) - .155, 0.);
    float shown = onMouth ? _Mouth : _Expression;
    vec2 cell = vec2(mod(shown, 5.), floor((shown + .5) / 5.)), size = onHead ? vec2(1. / 5., 1. / 3.) : vec2(1);
    // By the face's own size, or the step from one cell to another would be read from the coarsest picture.
    vec2 finer = size * (onHead ? .66 : 1.);
    vec4 drawn = textureGrad(_FaceTex, onHead ? (cell + clamp(uv, .004, .996)) * size : vec2(abs(uv.x), uv.y), dFdx(uv) * finer, dFdy(uv) * finer);
    bool hasPicture = textureSize(_FaceTex, 0).x > 1;
    if (onFace && hasPicture)
    {
        // From far away brows and lips are thinner than a pixel: they stay as dark as they were drawn.
        drawn *= 1. + 1.8 * smoothstep(.010, .035, fwidth(uv.x)) * (1. - max(drawn.r, drawn.g) / max(drawn.a, .01));
        drawn /= max(1., drawn.a);
        base = base * (1. - drawn.a) + drawn.rgb;
        shade = shade * (1. - drawn.a) + drawn.rgb * vec3(.80, .74, .88);
    }
    else if (head > .2 && head < .5 && hasPicture)
    {
        vec3 pale = _ColorTblTex_3_0.rgb, paleShade = _ColorTblTex_3_1.rgb;
        vec3 accent = _ColorTblTex_7_0.rgb, accentShade = _ColorTblTex_7_1.rgb;
        base = mix(mix(base, pale, drawn.g), accent, drawn.b);
        shade = mix(mix(shade, paleShade, drawn.g), accentShade, drawn.b);
        float fold = uv.x < 0. ? drawn.a : drawn.r;
        base = mix(base, shade, fold * .75);
        shade *= mix(vec3(1), vec3(.84, .78, .88), fold);
    }
    float strand = 0.;
    if (finish.z > .5)
    {
        // Strands of hair: grooves of uneven depth, as a comb leaves them, that vanish before they would flicker.
        float row = floor(uv.y), across = uv.y - row, groove = 4. * across * (1. - across);
        float depth = fract(row * row * .3713 + row * .7548 + .1);
        groove *= groove;
        groove *= groove;
        float grain = fwidth(uv.y);
        strand = groove * groove * depth * depth * (1. - smoothstep(.25, .7, grain));
        base = mix(base, shade, strand * .55);
        shade *= 1. - .16 * strand;
        if (grain < .14)
        {
            // From near one sees single hairs, some of them lighter than others.
            float hair = uv.y * 4.3 + .5 * sin(uv.y * 2.1), number = floor(hair), inside = hair - number;
            float tone = fract(number * number * .4177 + number * .6180 + .3) - .5, thread = 4. * inside * (1. - inside);
            float seen = 1. - smoothstep(.06, .14, grain);
            base *= 1. + .20 * tone * thread * seen;
            shade *= 1. + .16 * tone * thread * seen;
            strand += .9 * tone * thread * seen;
        }
    }

    // Two steps of light with a soft edge: rounder than hard cel shading, still a clear drawing.
    float light = dot(n, toLight) * .5 + .5, soft = onHead ? .10 : .055;
    float lit = smoothstep(.46 - soft, .46 + soft, light);
    // No shadows on faces, and hair stays light under hats.
    // What is turned away from the sun lies in its own shade: there a thin brim's shadow would flicker in dots.
    float away = lightDirection.w < .5 ? 1. : smoothstep(-.08, .06, dot(n, lightDirection.xyz));
    // What falls on clothes is a tone, not a stain: an arm across pale trousers drew blots with ragged edges.
    if (!onHead) lit *= mix(.60, 1., softSunlight() * away);
    lit *= 1. - finish.y * .6;
    vec3 c = mix(shade, base, lit * (.84 + .16 * smoothstep(.45, .95, light)));
    c *= mix(vec3(.84, .82, .96), vec3(1), smoothstep(.04, .34, light));
    // A low sun colours clothes more than faces, which have to be read.
    c *= mix(vec3(1), sunTint.rgb, onHead ? .45 : .7);
    c *= .97 + .05 * n.y;

    // Hair: a broad band of light around the crown.
    float wave = fract(world.x * 11.14) * 2. - 1.;
    float band = n.y + .35 * dot(n, toLight) + .12 * wave * (1. - abs(wave)) - .07 * strand;
    float sheen = smoothstep(.60, .72, band) * (1. - smoothstep(.90, 1.04, band));
    c += sheen * finish.z * lit * (base * .38 + .05);

    // As good as a power, for a fraction of its price.
    float shine = max(1. + (dot(n, normalize(toLight + toEye)) - 1.) * mix(10., 60., finish.x) / 8., 0.);
    shine *= shine;
    shine *= shine;
    shine *= shine;
#ifdef RICH
    float around = 1. - max(dot(n, toEye), 0.), polish = smoothstep(.4, .65, finish.x) * (onFace && hasPicture ? 1. - drawn.a : 1.);
    c = mix(c, mirrored(reflect(-toEye, n)) * (.25 + .95 * base), polish * mix(.5, .85, around * around));
    // It takes the place of one white spot.
    shine *= 1. - polish;
#endif
    c += smoothstep(.35, .85, shine) * finish.x * lit * (base * .35 + .38);

    // A moved arm turns the chest's normals with it, and deep folds look anywhere: there is no edge where the surface faces the eye.
    float plane = 1. - abs(dot(normalize(cross(dFdx(world), dFdy(world))), toEye));
    float edge = (1. - max(dot(n, toEye), 0.)) * smoothstep(.24, .44, plane) * (1. - smoothstep(.4, .8, finish.y));
    // No light from behind reaches the deepest folds, such as under an arm.
    // Where it is dark, it comes from all around: dark clothes would be lost there. Faces are not.
    float behind = max(smoothstep(-.10, .40, dot(n, rimDirection.xyz)), onHead ? 0. : .7 * night());
    float rim = smoothstep(.46, .74, edge) * behind * max(0., 1. - finish.y * 1.4);
    vec3 rimLight = mix(rimColour.rgb, _RimColor.rgb, _RimColor.a);
    // Dark cloth that light from behind turned cream read as bare skin wherever a leg was bent.
    vec3 returned = onHead ? vec3(1) : mix(.38 + .62 * baseColour, vec3(1), night());
    c = mix(c, c * .45 + rimLight * returned * .75, rim * (onHead ? .55 : .8));

    c = mix(c, baseColour * 1.08, finish.w);

#ifndef PLAIN
    // A second, coloured light of the scene: multiplied, added or both.
    float second = smoothstep(.40, .60, dot(n, dot(_LightToonDir.xyz, _LightToonDir.xyz) > .01 ? normalize(_LightToonDir.xyz) : toLight) * .5 + .5);
    c = mix(c, c * _LightToonColor.rgb, clamp(_MulBlendRate, 0., 1.) * second) + _LightToonColor.rgb * _AddBlendRate * second;

    if (textureSize(_ShadingTex, 0).x > 1)
    {
        vec4 other = texture(_ShadingTex, clamp(vec2(dot(c, vec3(.3, .59, .11)) * .85 + .08, edge), .01, .99));
        // A face keeps more of itself.
        c = mix(c, other.rgb, onHead ? other.a * other.a * other.a : other.a);
    }
    // A ghost has no firm feet: he rises out of the mist.
    if (_CharaPos > .5) c = mix(c, vec3(.80, .84, 1.), .75 * (1. - smoothstep(.0, .55, world.y + .12 * noise(world.xz * 7. + time.x))));

    if (_AuraFlag > .5)
    {
        float flames = noise(world.xy * _AuraScale - vec2(_AuraSpeedX, _AuraSpeedY) * _ElapsedTime * 3.);
        // Flames lick at the edges: in the middle of a trouser leg they were stains.
        float licks = smoothstep(_AuraThreshold, _AuraThreshold + .25, flames) * smoothstep(.15, .5, edge);
        float glow = smoothstep(_AuraEdge * .6, 1., edge) * _AuraRimPower + licks * .35;
        // A face stays itself in every light.
        c = mix(c, mix(_AuraColor2.rgb, _AuraColorR.rgb, edge) * _AuraBrightness, clamp(glow * _AuraOpacity, 0., 1.) * (onHead ? .25 : 1.));
    }
    c = mix(c, _StatusColor.rgb, _StatusColor.a);
    c = mix(c, _OverrideColor.rgb, _OverrideColor.a);
#endif
    // No haze lies before what shines.
    return vec4(mix(hazed(c), c, finish.w), 1) * _Opacity;
}
#endif
