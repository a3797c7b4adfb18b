// Back faces pushed outwards on the screen: a thin line in a darker tone of the same colour.
#vertex
layout(location=0) in vec3 position;
layout(location=2) in vec3 outlineDirection;
layout(location=3) in vec4 look;
uniform mat4 viewProjection, model;
uniform sampler2D _ColorTblTex;
uniform vec2 pixel;
uniform float _Outline, focalLength;
uniform vec4 _OutlineColor;
out vec3 lineColour;
void main()
{
    vec4 clip = viewProjection * model * vec4(position, 1);
    vec4 away = viewProjection * model * vec4(outlineDirection, 0);
    vec2 direction = away.xy / max(length(away.xy), 1e-5);
    float pixels = clamp(_Outline * .0030 * focalLength / (clip.w * pixel.y), .8, 3.5) * look.b * min(1., length(outlineDirection));
    clip.xy += direction * pixel * pixels * clip.w * min(1., length(away.xy) * 3.);
    vec3 shade = texelFetch(_ColorTblTex, ivec2(int(look.a * 255. + .5), 1), 0).rgb;
    lineColour = mix(shade * shade * vec3(.50, .40, .58), _OutlineColor.rgb, _OutlineColor.a);
    gl_Position = clip;
}
#fragment
in vec3 lineColour;
out vec4 result;
void main() { result = vec4(lineColour, 1); }
