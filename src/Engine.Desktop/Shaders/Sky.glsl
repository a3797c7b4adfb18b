//! filter
//! under
// Fills what no surface covers with a panorama, seen in the camera's direction.
uniform sampler2D _MainTex;
vec4 result(vec2 at)
{
    vec4 far = skyToWorld * vec4(at * 2. - 1., 1, 1);
    vec3 d = normalize(far.xyz / far.w);
    return vec4(dimmed(textureLod(_MainTex, vec2(atan(d.x, d.z) / 6.2831853 + .5, clamp(.5 - asin(d.y) / 2.0944, .002, .998)), 0.).rgb), 1);
}
