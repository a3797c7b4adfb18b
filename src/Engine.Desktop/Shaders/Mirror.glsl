//! mesh
// Crystal and polished metal: the sky around the stage, tinted by the thing itself.
#ifdef VERTEX
void shape() { }
#else
uniform sampler2D _EnvelopTex;
uniform vec4 _Color = vec4(1);
vec4 paint()
{
    vec3 n = normalize(worldNormal), toEye = normalize(eye.xyz - world);
    vec3 far = textureLod(_EnvelopTex, skyPlace(reflect(-toEye, n)), 0.).rgb;
    float edge = pow(1. - max(dot(n, toEye), 0.), 2.), light = max(dot(n, lightDirection.xyz), 0.);
    vec3 c = tint.rgb * _Color.rgb * (.25 + .35 * light) + far * mix(.5, 1., edge);
    return vec4(hazed(c + smoothstep(.93, .98, dot(reflect(-toEye, n), lightDirection.xyz))), 1);
}
#endif
