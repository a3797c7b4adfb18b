//! filter
// What reaches an edge of the game's picture goes on beside it. Stars and the like would become long lines there: of three places the
// middle one in brightness is taken, which leaves the edges of bands as they are.

vec4 result(vec2 at)
{
    float apart = 3. / float(textureSize(source, 0).y);
    vec4 a = texture(source, vec2(.5, at.y - apart)), b = texture(source, vec2(.5, at.y)), c = texture(source, vec2(.5, at.y + apart));
    return max(min(a, b), min(max(a, b), c));
}
