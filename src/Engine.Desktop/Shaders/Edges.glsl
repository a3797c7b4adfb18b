//! filter
//! first plain
// Softens the stairs of slanted edges where no several samples per pixel are drawn: follows an edge to both of its ends and
// covers a pixel by as much as the edge would.

/* 1 where a figure stands before nothing: dark outlines differ from what is not there as from white paper. */
uniform float _Clear;

/* Green is most of what eyes call bright, and a third of the work. */
float light(vec4 c) { return c.g + _Clear * (1. - c.a); }
float bright(ivec2 p) { return light(texelFetch(source, p, 0)); }

/* Nearly all pixels lie on no edge and stay as they are. */
vec4 plain(vec2 at)
{
    ivec2 p = ivec2(gl_FragCoord.xy);
    vec4 centre = texelFetch(source, p, 0);
    float m = light(centre);
    float n = bright(p + ivec2(0, 1)), s = bright(p - ivec2(0, 1)), e = bright(p + ivec2(1, 0)), w = bright(p - ivec2(1, 0));
    float low = min(m, min(min(n, s), min(e, w))), high = max(m, max(max(n, s), max(e, w)));
    if (high - low > max(.07, high * .16)) discard;
    return centre;
}

vec4 result(vec2 at)
{
    vec2 pixel = 1. / vec2(textureSize(source, 0));
    ivec2 p = ivec2(gl_FragCoord.xy);
    float m = bright(p), n = bright(p + ivec2(0, 1)), s = bright(p - ivec2(0, 1)), e = bright(p + ivec2(1, 0)), w = bright(p - ivec2(1, 0));
    float ne = bright(p + 1), sw = bright(p - 1), nw = bright(p + ivec2(-1, 1)), se = bright(p + ivec2(1, -1));
    float across = abs(nw + ne - 2. * n) + 2. * abs(w + e - 2. * m) + abs(sw + se - 2. * s);
    float down = abs(nw + sw - 2. * w) + 2. * abs(n + s - 2. * m) + abs(ne + se - 2. * e);
    bool isFlat = down >= across;
    // The neighbour on the other side of the edge.
    float one = isFlat ? s : w, two = isFlat ? n : e;
    bool isFirst = abs(one - m) >= abs(two - m);
    vec2 over = (isFlat ? vec2(0, pixel.y) : vec2(pixel.x, 0)) * (isFirst ? -1. : 1.), along = isFlat ? vec2(pixel.x, 0) : vec2(0, pixel.y);
    float middle = .5 * (m + (isFirst ? one : two)), step = .25 * max(abs(one - m), abs(two - m));

    float back = 0., forth = 0., backEnd = 0., forthEnd = 0.;
    vec2 line = at + over * .5;
    for (int i = 1; i <= 6; i++)
    {
        if (abs(backEnd) < step) { back = float(i); backEnd = light(textureLod(source, line - along * back, 0.)) - middle; }
        if (abs(forthEnd) < step) { forth = float(i); forthEnd = light(textureLod(source, line + along * forth, 0.)) - middle; }
        if (abs(backEnd) >= step && abs(forthEnd) >= step) break;
    }
    // Covered only towards the end where the edge leaves to the other side.
    float end = back < forth ? backEnd : forthEnd;
    float share = (end < 0.) != (m < middle) ? .5 - min(back, forth) / (back + forth) : 0.;
    // Single points and thin lines have no ends to follow.
    float around = (2. * (n + s + e + w) + ne + nw + se + sw) / 12.;
    float range = max(max(max(n, s), max(e, w)), m) - min(min(min(n, s), min(e, w)), m);
    float lone = smoothstep(0., 1., clamp(abs(around - m) / max(range, .001), 0., 1.));
    return textureLod(source, at + over * max(share, lone * lone * .6), 0.);
}
