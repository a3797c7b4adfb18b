// Fighters: two steps of light with a soft edge, a coloured rim, faces as drawn pictures.
// Vertex colour: r light that reaches the place, g head, b outline width, a column of the palette.
#vertex
layout(location=0) in vec3 position;
layout(location=1) in vec3 normal;
layout(location=3) in vec4 look;
layout(location=4) in vec2 facePoint;
uniform mat4 viewProjection, shadowProjection, model;
uniform sampler2D _ColorTblTex;     // row 0 base + gloss, row 1 shade + sheen, row 2 tip + glow
out vec3 worldNormal, world, baseColour, shadeColour, shadowPlace;
out vec4 finish;                    // gloss, light that arrives, sheen, glow
out vec2 face;
flat out float head;
void main()
{
    int cell = int(look.a * 255. + .5);
    vec4 base = texelFetch(_ColorTblTex, ivec2(cell, 0), 0);
    vec4 shade = texelFetch(_ColorTblTex, ivec2(cell, 1), 0);
    vec4 tip = texelFetch(_ColorTblTex, ivec2(cell, 2), 0);
    head = step(.5, look.g);
    float share = head > .5 ? 0. : facePoint.x;
    baseColour = mix(base.rgb, tip.rgb, share);
    shadeColour = shade.rgb * mix(vec3(1), tip.rgb / max(base.rgb, vec3(.04)), share);
    finish = vec4(base.a, look.r, shade.a, tip.a);
    world = (model * vec4(position, 1)).xyz;
    worldNormal = mat3(model) * normal;
    face = facePoint;
    shadowPlace = (shadowProjection * vec4(world + normalize(worldNormal) * .015, 1)).xyz * .5 + .5;
    gl_Position = viewProjection * vec4(world, 1);
}
#fragment
in vec3 worldNormal, world, baseColour, shadeColour, shadowPlace;
in vec4 finish;
in vec2 face;
flat in float head;
uniform vec3 eye, lightDirection, rimDirection, rimColor, hazeColor;
uniform float haze, shadows, _Expression, _HasFace;
uniform vec4 _StatusColor, _RimColor;
uniform sampler2D _FaceTex;
uniform sampler2DShadow shadowMap;
out vec4 result;

float shadowAt()
{
    if (shadows < .5) return 1.;
    vec3 place = vec3(shadowPlace.xy, shadowPlace.z - .0015);
    float pixel = .8 / 1024.;
    return (texture(shadowMap, place + vec3(-pixel, -pixel, 0)) + texture(shadowMap, place + vec3(pixel, -pixel, 0))
          + texture(shadowMap, place + vec3(-pixel, pixel, 0)) + texture(shadowMap, place + vec3(pixel, pixel, 0))) * .25;
}

void main()
{
    vec3 n = normalize(worldNormal);
    vec3 toEye = normalize(eye - world);
    vec3 base = baseColour, shade = shadeColour;
    if (_HasFace > .5 && head > .5 && face.x > 0. && face.x < 1. && face.y > 0. && face.y < 1.)
    {
        vec2 cell = vec2(mod(_Expression, 4.), floor(_Expression / 4.));
        vec4 drawn = texture(_FaceTex, (cell + clamp(face, .004, .996)) * vec2(.25, .5));
        base = base * (1. - drawn.a) + drawn.rgb;
        shade = shade * (1. - drawn.a) + drawn.rgb * vec3(.80, .74, .88);
    }
    float light = dot(n, lightDirection) * .5 + .5;
    float soft = head > .5 ? .10 : .055;
    float lit = smoothstep(.46 - soft, .46 + soft, light);
    if (head < .5) lit *= mix(finish.z > .5 ? .60 : .12, 1., shadowAt());
    lit *= .4 + .6 * finish.y;
    vec3 c = mix(shade, base, lit * (.84 + .16 * smoothstep(.45, .95, light)));
    c *= mix(vec3(.84, .82, .96), vec3(1), smoothstep(.04, .34, light));
    c *= .97 + .05 * n.y;

    float band = n.y + .35 * dot(n, lightDirection) + .03 * sin(world.x * 70.);
    float sheen = smoothstep(.60, .72, band) * (1. - smoothstep(.90, 1.04, band));
    c += sheen * finish.z * lit * (base * .38 + .05);
    float shine = pow(max(dot(n, normalize(lightDirection + toEye)), 0.), mix(10., 60., finish.x));
    c += smoothstep(.35, .85, shine) * finish.x * lit * (base * .35 + .38);

    vec3 rimTint = _RimColor.a > 0. ? _RimColor.rgb : rimColor;
    float edge = 1. - max(dot(n, toEye), 0.);
    float rim = smoothstep(.46, .74, edge) * smoothstep(-.10, .40, dot(n, rimDirection)) * (.2 + .8 * finish.y);
    c = mix(c, c * .45 + rimTint * .75, rim * (head > .5 ? .55 : .8));

    c = mix(c, baseColour * 1.08, finish.w);
    c = mix(c, _StatusColor.rgb, _StatusColor.a);
    c = mix(c, hazeColor, 1. - exp(-length(eye - world) * haze));
    result = vec4(c, 1);
}
