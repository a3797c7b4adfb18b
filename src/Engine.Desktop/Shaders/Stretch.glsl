//! filter
//! first plain
// Enlarges a coarse picture. Between two colours it draws the line that the stairs of the small picture stand for, so that
// outlines are smooth and sharp in the large one.

float bright(ivec2 p) { return texelFetch(source, clamp(p, ivec2(0), textureSize(source, 0) - 1), 0).g; }

/* Most places lie on no edge. */
vec4 plain(vec2 at)
{
    ivec2 p = ivec2(at * vec2(textureSize(source, 0)));
    float m = bright(p), n = bright(p + ivec2(0, 1)), s = bright(p - ivec2(0, 1)), e = bright(p + ivec2(1, 0)), w = bright(p - ivec2(1, 0));
    float low = min(m, min(min(n, s), min(e, w))), high = max(m, max(max(n, s), max(e, w)));
    if (high - low > max(.07, high * .16)) discard;
    return texture(source, at);
}

vec4 result(vec2 at)
{
    vec2 size = vec2(textureSize(source, 0)), pixel = 1. / size, place = at * size;
    ivec2 p = ivec2(place);
    // From the middle of the small pixel, -.5 to .5.
    vec2 inside = place - vec2(p) - .5;
    float m = bright(p), n = bright(p + ivec2(0, 1)), s = bright(p - ivec2(0, 1)), e = bright(p + ivec2(1, 0)), w = bright(p - ivec2(1, 0));
    float ne = bright(p + 1), sw = bright(p - 1), nw = bright(p + ivec2(-1, 1)), se = bright(p + ivec2(1, -1));
    float across = abs(nw + ne - 2. * n) + 2. * abs(w + e - 2. * m) + abs(sw + se - 2. * s);
    float down = abs(nw + sw - 2. * w) + 2. * abs(n + s - 2. * m) + abs(ne + se - 2. * e);
    bool isFlat = down >= across;
    // The side on which this place lies, unless there is nothing.
    float one = isFlat ? s : w, two = isFlat ? n : e, side = isFlat ? inside.y : inside.x, walk = isFlat ? inside.x : inside.y;
    bool isFirst = abs(one - m) >= abs(two - m);
    if (min(abs(one - m), abs(two - m)) > .5 * max(abs(one - m), abs(two - m))) isFirst = side < 0.;
    vec2 over = (isFlat ? vec2(0, pixel.y) : vec2(pixel.x, 0)) * (isFirst ? -1. : 1.), along = isFlat ? vec2(pixel.x, 0) : vec2(0, pixel.y);
    float middle = .5 * (m + (isFirst ? one : two)), step = .25 * abs((isFirst ? one : two) - m);

    vec2 centre = (vec2(p) + .5) * pixel, line = centre + over * .5;
    float back = 0., forth = 0., backEnd = 0., forthEnd = 0.;
    for (int i = 1; i <= 6; i++)
    {
        if (abs(backEnd) < step) { back = float(i); backEnd = textureLod(source, line - along * back, 0.).g - middle; }
        if (abs(forthEnd) < step) { forth = float(i); forthEnd = textureLod(source, line + along * forth, 0.).g - middle; }
        if (abs(backEnd) >= step && abs(forthEnd) >= step) break;
    }
    back = max(back + walk, .01);
    forth = max(forth - walk, .01);
    float end = back < forth ? backEnd : forthEnd;
    float share = (end < 0.) != (m < middle) ? .5 - min(back, forth) / (back + forth) : 0.;
    // How far this place lies behind the line, softened over little more than one pixel of the large picture.
    float depth = (isFirst ? -side : side) - (.5 - share);
    float covered = clamp(depth / max(1.4 * (isFlat ? fwidth(place.y) : fwidth(place.x)), .01) + .5, 0., 1.);
    return mix(textureLod(source, centre, 0.), textureLod(source, centre + over, 0.), covered);
}
