// Grounds, islands and buildings: vertex colours or a texture, soft light, shadows of the fighters.
#vertex
layout(location=0) in vec3 position;
layout(location=1) in vec3 normal;
layout(location=3) in vec4 color;
layout(location=4) in vec2 uv;
uniform mat4 viewProjection, shadowProjection, model;
out vec3 worldNormal, world, shadowPlace; out vec4 tint; out vec2 at;
void main()
{
    vec4 place = model * vec4(position, 1);
    world = place.xyz; worldNormal = mat3(model) * normal; tint = color; at = uv;
    shadowPlace = (shadowProjection * place).xyz * .5 + .5;
    gl_Position = viewProjection * place;
}
#fragment
in vec3 worldNormal, world, shadowPlace; in vec4 tint; in vec2 at;
uniform vec3 eye, lightDirection, hazeColor;
uniform float haze, shadows, stageLight, _HasTexture;
uniform sampler2D _MainTex;
uniform sampler2DShadow shadowMap;
out vec4 result;
void main()
{
    vec3 c = tint.rgb;
    if (_HasTexture > .5) c *= texture(_MainTex, at).rgb;
    vec3 n = normalize(worldNormal);
    float light = smoothstep(-.25, .8, dot(n, lightDirection));
    float shadow = 1.;
    if (shadows > .5 && all(greaterThan(shadowPlace, vec3(0))) && all(lessThan(shadowPlace, vec3(1))))
    {
        float pixel = 1.2 / 1024.;
        shadow = 0.;
        for (int x = -1; x <= 1; x++) for (int y = -1; y <= 1; y++) shadow += texture(shadowMap, vec3(shadowPlace.xy + vec2(x, y) * pixel, shadowPlace.z - .0012)) / 9.;
    }
    vec3 shade = c * vec3(.62, .56, .84);
    c = mix(shade, c, light * mix(.25, 1., shadow));
    c = mix(c, hazeColor, 1. - exp(-length(eye - world) * haze));
    result = vec4(c * mix(vec3(.42, .36, .72), vec3(1), stageLight), 1);
}
