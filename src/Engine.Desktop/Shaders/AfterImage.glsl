//! mesh
// A pose that stayed behind, in its fighter's colours but without light and lines. It lies so far behind that the body covers it.
#ifdef VERTEX
uniform sampler2D _ColorTblTex;     // as in Toon
uniform vec4 _StatusColor = vec4(0);
out vec3 own;
void shape()
{
    int column = int(tint.a * 255. + .5);
    vec3 base = texelFetch(_ColorTblTex, ivec2(column, 0), 0).rgb, tip = texelFetch(_ColorTblTex, ivec2(column, 2), 0).rgb;
    vec3 way = normalize(world - eye.xyz);
    vec4 behind = viewProjection * vec4(world + way * min(.6, max(world.y - .03, 0.) / max(-way.y, .001)), 1);
    gl_Position.z = behind.z / behind.w * gl_Position.w;
    own = mix(mix(base, tip, tint.g > .5 ? 0. : texturePlace.x), _StatusColor.rgb, _StatusColor.a);
}
#else
in vec3 own;
uniform vec4 _Color = vec4(1);
vec4 paint() { return vec4(own * _Color.rgb, 1) * _Color.a; }
#endif
