// Interface: write vec4 paint(), which returns a premultiplied colour.
// Nothing here has a depth: without perspective, software fills a tenth more pixels. But it bends turning pictures that the window cuts off.
#ifdef TURNING
#define EVEN smooth
#else
#define EVEN noperspective
#endif
#ifdef VERTEX
layout(location=0) in vec2 position;
layout(location=1) in vec2 texturePlace;
layout(location=2) in vec4 vertexColour;
layout(location=3) in vec2 elementPlace;
layout(location=4) in float textureLayer;
uniform vec4 _Canvas;       // xy: units to clip space
EVEN out vec2 uv, place;
flat out float layer;
EVEN out vec4 tint;
void main()
{
    uv = texturePlace;
    layer = textureLayer;
    place = elementPlace;
    tint = vec4(vertexColour.rgb * vertexColour.a, vertexColour.a);
    gl_Position = vec4(position * _Canvas.xy, 0, 1);
}
#else
EVEN in vec2 uv, place;
flat in float layer;
EVEN in vec4 tint;
out vec4 colour;
uniform sampler2DArray _Pages;

/* The element's own picture. */
vec4 sprite() { return texture(_Pages, vec3(uv, layer)); }

vec4 paint();
void main() { colour = paint(); }
#endif
