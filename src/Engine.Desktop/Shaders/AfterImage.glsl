//! mesh
// A pose that stayed behind: one colour, brighter at the rim, fading as its status colour does.
#ifdef VERTEX
void shape() { }
#else
uniform vec4 _StatusColor = vec4(.5, .7, 1, .6);
vec4 paint()
{
    float edge = 1. - max(dot(normalize(worldNormal), normalize(eye.xyz - world)), 0.);
    return vec4(_StatusColor.rgb, 1) * _StatusColor.a * (.35 + .65 * smoothstep(.2, .9, edge));
}
#endif
