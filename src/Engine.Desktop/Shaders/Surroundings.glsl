//! mesh
// Houses, trees, flags and people around the ring. They fill most of the picture, so light, air and movement are reckoned at
// their corners, and nothing but the step between light and shade at each pixel.
#ifdef VERTEX
uniform float _Cheer;       // how much the people are beside themselves, 0 to 1
out vec4 painted;           // a: light
out vec3 air;
void shape()
{
    // uv: where in its movement a thing is, and whether it is alive or hangs in the wind.
    float wave = sin(time.x * 2.1 + uv.x);
    float leap = mix(.06 + .06 * wave, .45 + .55 * abs(sin(time.x * 6. + uv.x)), clamp(_Cheer * 1.4 - .4 * fract(uv.x * 1.7), 0., 1.));
    world += outline * (uv.y > .5 ? leap : wave);
    gl_Position = viewProjection * vec4(world, 1);
    float light = dot(normalize(worldNormal), lightDirection.xyz);
    float far = 1. - exp(-max(length(eye.xyz - world) - 8., 0.) * hazeColour.w);
    // What hangs below the ring sinks into the clouds.
    far = mix(far, 1., smoothstep(-1., -7., world.y) * .85 * step(.0001, hazeColour.w));
    // Without alpha: a light of its own.
    painted = tint.a < .5 ? vec4(tint.rgb * 1.08, 9) : vec4(tint.rgb, light);
    // Muted a little: whoever fights stands out from those who watch.
    float veil = .2 * step(.0001, hazeColour.w) * step(.5, tint.a);
    painted.rgb = mix(painted.rgb, hazeColour.rgb * .78, veil) * (1. - far) * time.yzw;
    air = hazeColour.rgb * far * time.yzw;
}
#else
in vec4 painted;
in vec3 air;
vec4 paint() { return vec4(painted.rgb * mix(vec3(.73, .68, .90), vec3(1), clamp(painted.a * 5. - .5, 0., 1.)) + air, 1); }
#endif
