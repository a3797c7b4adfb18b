// Full-screen filters: write vec4 result(vec2 at) with the picture so far in "source". Each line "//! pass name /2"
// adds a picture of half the size, painted by vec4 name(vec2 at) and readable as _name by the passes after it.
#ifdef VERTEX
out vec2 at;
void main()
{
    at = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.;
    gl_Position = vec4(at * 2. - 1., .99999, 1);
}
#else
in vec2 at;
out vec4 colour;
uniform sampler2D source;

/* Factors by which an "over" filter is blended: straight colours unless told otherwise. */
uniform float _SrcMode = 5., _DstMode = 10.;

/* A straight colour for factors that do not look at alpha themselves. */
vec4 blendable(vec4 c)
{
    if (_SrcMode > 4.5 && _SrcMode < 5.5) return c;
    bool multiplies = _SrcMode > 1.5 && _SrcMode < 2.5 && _DstMode < .5;
    return vec4(multiplies ? mix(vec3(1), c.rgb, c.a) : c.rgb * c.a, c.a);
}

/* Nine weights in five reads: linear sampling blends neighbours. */
vec4 soft(sampler2D picture, vec2 at, vec2 direction)
{
    vec2 pixel = direction / vec2(textureSize(picture, 0));
    return texture(picture, at) * .227027
        + (texture(picture, at + pixel * 1.384615) + texture(picture, at - pixel * 1.384615)) * .316216
        + (texture(picture, at + pixel * 3.230769) + texture(picture, at - pixel * 3.230769)) * .070270;
}
#endif
