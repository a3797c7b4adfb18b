//! ui
// Copies below the element, which have no place in it, are filled with their colour.
vec4 paint()
{
    vec4 c = sprite();
    return (place.x < -.9 ? vec4(c.a) : c) * tint;
}
