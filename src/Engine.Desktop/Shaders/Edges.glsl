//! filter
//! first plain
// Softens the stairs of slanted edges where no several samples per pixel are drawn: follows an edge to both of its ends and
// covers a pixel by as much as the edge would.

/* 1 where a figure stands before nothing: dark outlines differ from what is not there as from white paper. */
uniform float _Clear;

/* Along what two colours at an edge differ most: red hair and lilac cloth are equally bright, others of equal redness. */
vec4 axis;

vec4 tone(vec4 c) { return vec4(c.rgb, _Clear * (1. - c.a)); }
float light(vec4 c) { return dot(tone(c), axis); }
float bright(ivec2 p) { return light(texelFetch(source, p, 0)); }
float most(vec4 c) { return max(max(c.r, c.g), max(c.b, c.a)); }

/* Nearly all pixels lie on no edge and stay as they are. */
vec4 plain(vec2 at)
{
    ivec2 p = ivec2(gl_FragCoord.xy);
    vec4 centre = texelFetch(source, p, 0), m = tone(centre);
    vec4 n = tone(texelFetch(source, p + ivec2(0, 1), 0)), s = tone(texelFetch(source, p - ivec2(0, 1), 0));
    vec4 e = tone(texelFetch(source, p + ivec2(1, 0), 0)), w = tone(texelFetch(source, p - ivec2(1, 0), 0));
    vec4 low = min(m, min(min(n, s), min(e, w))), high = max(m, max(max(n, s), max(e, w)));
    // Nothing can be read beyond the picture's border, which is no edge.
    ivec2 last = textureSize(source, 0) - 1;
    bool isInside = p.x > 0 && p.y > 0 && p.x < last.x && p.y < last.y;
    if (isInside && most(high - low) > max(.07, most(high) * .16)) discard;
    return centre;
}

/* 1 where the edge ends because its near side takes the far side's tone, -1 where the far side takes the near one's. */
float turnAt(float near, float far, float m, float o)
{
    float middle = .5 * (m + o);
    bool isIn = (near < middle) != (m < middle), isOut = (far < middle) != (o < middle);
    // A line as thin as a pixel goes on one row further. Lines are dark: it is their border that is followed.
    return isIn && isOut ? (m < o ? -1. : 1.) : isIn ? 1. : isOut ? -1. : 0.;
}

/* What the slope of a stair as long as this covers of a pixel so far from its end. */
float slope(float to, float length) { to = clamp(to, 0., .5 * length); return .5 * (to - to * to / length); }

/* How much of a pixel lies beyond the edge between it and a neighbour. */
float beyond(ivec2 p, ivec2 over, ivec2 along, float m, float o)
{
    if (abs(m - o) < max(.05, max(m, o) * .12)) return 0.;
    float back = 0., forth = 0., backTurn = 0., forthTurn = 0.;
    for (int i = 1; i <= 8; i++)
    {
        ivec2 b = p - along * i, f = p + along * i;
        if (backTurn == 0.) { back = float(i); backTurn = turnAt(bright(b), bright(b + over), m, o); }
        if (forthTurn == 0.) { forth = float(i); forthTurn = turnAt(bright(f), bright(f + over), m, o); }
        if (backTurn != 0. && forthTurn != 0.) break;
    }
    float length = back + forth - 1.;
    float share = (backTurn > 0. ? slope(back, length) - slope(back - 1., length) : 0.)
        + (forthTurn > 0. ? slope(forth, length) - slope(forth - 1., length) : 0.);
    // Where both ways are equally steep, the other one would add as much.
    return length < 1.5 ? share * 2. : share;
}

vec4 result(vec2 at)
{
    ivec2 p = ivec2(gl_FragCoord.xy);
    vec4 centre = texelFetch(source, p, 0);
    vec4 above = tone(texelFetch(source, p + ivec2(0, 1), 0)) - tone(centre), below = tone(texelFetch(source, p - ivec2(0, 1), 0)) - tone(centre);
    vec4 right = tone(texelFetch(source, p + ivec2(1, 0), 0)) - tone(centre), left = tone(texelFetch(source, p - ivec2(1, 0), 0)) - tone(centre);
    if (dot(below, below) > dot(above, above)) above = below;
    if (dot(left, left) > dot(right, right)) right = left;
    axis = dot(above, above) > dot(right, right) ? above : right;
    // Towards the brighter side, and as long as brightness alone would have it.
    axis *= (dot(axis, vec4(1)) < 0. ? -.58 : .58) / max(length(axis), 1e-4);
    float m = light(centre), n = bright(p + ivec2(0, 1)), s = bright(p - ivec2(0, 1)), e = bright(p + ivec2(1, 0)), w = bright(p - ivec2(1, 0));
    float ne = bright(p + 1), sw = bright(p - 1), nw = bright(p + ivec2(-1, 1)), se = bright(p + ivec2(1, -1));
    float across = abs(nw + ne - 2. * n) + 2. * abs(w + e - 2. * m) + abs(sw + se - 2. * s);
    float down = abs(nw + sw - 2. * w) + 2. * abs(n + s - 2. * m) + abs(ne + se - 2. * e);
    bool isFlat = down >= across;
    ivec2 over = isFlat ? ivec2(0, 1) : ivec2(1, 0), along = isFlat ? ivec2(1, 0) : ivec2(0, 1);
    // Thin lines have an edge on either side.
    float one = beyond(p, over, along, m, isFlat ? n : e), two = beyond(p, -over, along, m, isFlat ? s : w);
    return centre * (1. - one - two) + texelFetch(source, p + over, 0) * one + texelFetch(source, p - over, 0) * two;
}
