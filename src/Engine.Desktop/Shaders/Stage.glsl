//! mesh
// Ground, buildings and islands: plain colours from the vertices, two steps of light, lost in the haze far away.
#ifdef VERTEX
void shape() { }
#else
uniform sampler2D _MainTex;

/* Surfaces look painted: broad strokes with an edge, a little lighter or darker. They end before they would flicker. */
float strokes()
{
    vec2 p = abs(worldNormal.y) > .7 ? world.xz : vec2(world.x + world.z, world.y * 1.4);
    float fine = clamp(1.2 - length(fwidth(p)) * 9., 0., 1.);
    float broad = smoothstep(.44, .52, noise(p * .9 + .4 + .25 * sin(p.yx * 3.1)));
    float thin = smoothstep(.60, .68, noise(p * vec2(2.2, 7.) + 9.)) * fine;
    // Walls are smoother than what people walk on.
    return 1. + (mix(-.055, .03, broad) - .045 * thin) * (abs(worldNormal.y) > .7 ? 1. : .45);
}

uniform vec4 _Color = vec4(1);
vec4 paint()
{
    float light = dot(normalize(worldNormal), lightDirection.xyz);
    float lit = smoothstep(.10, .30, light) * sunlight();
    vec3 c = texture(_MainTex, uv).rgb * tint.rgb * _Color.rgb * strokes() * mix(shadeTint.rgb, sunTint.rgb, lit);
    // Without alpha: a light of its own.
    c = hazed(mix(tint.rgb * 1.08, c, tint.a));
    // What hangs below the stage sinks into the clouds.
    return vec4(dimmed(mix(c, hazeColour.rgb, smoothstep(-1., -7., world.y) * .85 * step(.0001, hazeColour.w))), 1);
}
#endif
