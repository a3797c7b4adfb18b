//! mesh
//! inside
// Back faces pushed outwards on the screen: a thin line in a darker tone of the same colour.
#ifdef VERTEX
uniform sampler2D _ColorTblTex;
uniform float _Outline = 1., _OutlineBias, _EnableInline = 8.;
uniform vec4 _OutlineColor = vec4(0), _AuraColor2 = vec4(1), _AuraColorR = vec4(1);
uniform float _AuraFlag, _AuraOutline, _AuraOutlineZ, _AuraScale = 6., _AuraSpeedX, _AuraSpeedY = 1., _AuraBrightness = 1., _ElapsedTime;
out vec3 lineColour;
void shape()
{
    vec3 away = mat3(_World) * outline;
    vec4 onScreen = viewProjection * vec4(away, 0);
    float pixels = clamp(_Outline * .0030 * eye.w / (gl_Position.w * picture.w * 2.), 1.2 * min(_Outline, 1.), 3.5 * max(_Outline, 1.)) * tint.b * min(1., length(away));
    // Energy licks out of the body: the line itself becomes its flames.
    float flame = _AuraFlag * _AuraOutline * noise(world.xy * _AuraScale - vec2(_AuraSpeedX, _AuraSpeedY) * _ElapsedTime * 3.);
    // They grow slower than the figure as it comes near: before a face, a flame as thick as a finger would be a frame.
    float near = flame * eye.w / (gl_Position.w * picture.w * 2.) * .01, most = .006 / picture.w;
    pixels += near * most / (near + most);
    gl_Position.xy += onScreen.xy / max(length(onScreen.xy), 1e-5) * picture.zw * 2. * pixels * gl_Position.w * min(1., length(onScreen.xy) * 3.);
    gl_Position.z += (_OutlineBias + _AuraFlag * _AuraOutlineZ) * .001 * gl_Position.w;
    // The line lies behind its surface, or creases of cloth would break through it in specks. Where it shall only be around the figure,
    // as flames are, it lies so far behind that the whole body covers it. It never lies under the ground.
    vec3 way = normalize(world - eye.xyz);
    float deep = min(_EnableInline < 7. || _AuraFlag * _AuraOutline > 0. ? .6 : .030, max(world.y - .03, 0.) / max(-way.y, .001));
    vec4 behind = viewProjection * vec4(world + way * deep, 1);
    gl_Position.z = max(gl_Position.z, behind.z / behind.w * gl_Position.w);
    vec3 shade = texelFetch(_ColorTblTex, ivec2(int(tint.a * 255. + .5), 1), 0).rgb;
    // A dark line around dark clothes is none in the dark. From near, a light one along the chin would be a step in the face.
    float far = 1. - smoothstep(.9, 1.8, eye.w / gl_Position.w);
    lineColour = mix(shade * shade * vec3(.50, .40, .58), rimColour.rgb * vec3(.86, .80, 1.), .85 * night() * far);
    lineColour = mix(lineColour, _OutlineColor.rgb, _OutlineColor.a);
    lineColour = mix(lineColour, mix(_AuraColor2.rgb, _AuraColorR.rgb, flame / max(_AuraOutline, .001)) * _AuraBrightness, _AuraFlag * min(1., _AuraOutline));
}
#else
in vec3 lineColour;
uniform float _Opacity = 1.;
vec4 paint() { return vec4(hazed(lineColour), 1) * _Opacity; }
#endif
