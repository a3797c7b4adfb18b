//! mesh
// Ground, buildings and islands: plain colours from the vertices, two steps of light, lost in the haze far away.
#ifdef VERTEX
void shape() { }
#else
uniform sampler2D _MainTex;
uniform vec4 _Color = vec4(1);
vec4 paint()
{
    float light = dot(normalize(worldNormal), lightDirection.xyz);
    float lit = smoothstep(.10, .30, light) * sunlight();
    vec3 c = texture(_MainTex, uv).rgb * tint.rgb * _Color.rgb * mix(vec3(.66, .60, .86), vec3(1), lit);
    c = hazed(c);
    // What hangs below the stage sinks into the clouds.
    return vec4(dimmed(mix(c, hazeColour.rgb, smoothstep(-1., -7., world.y) * .85 * step(.0001, hazeColour.w))), 1);
}
#endif
