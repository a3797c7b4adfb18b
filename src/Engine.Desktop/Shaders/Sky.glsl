//! filter
//! under
// Fills what no surface covers with a panorama, seen in the camera's direction.
uniform sampler2D _MainTex;
uniform float _Turns = 0.;  // by how much the place is turned around
vec4 result(vec2 at)
{
    vec4 far = skyToWorld * vec4(at * 2. - 1., 1, 1);
    return vec4(dimmed(textureLod(_MainTex, skyPlace(normalize(far.xyz / far.w)) - vec2(_Turns, 0), 0.).rgb), 1);
}
