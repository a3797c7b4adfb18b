//! filter
//! under
// Fills what no surface covers with a panorama, seen in the camera's direction.
uniform sampler2D _MainTex;
vec4 result(vec2 at)
{
    vec4 far = skyToWorld * vec4(at * 2. - 1., 1, 1);
    return vec4(dimmed(textureLod(_MainTex, skyPlace(normalize(far.xyz / far.w)), 0.).rgb), 1);
}
