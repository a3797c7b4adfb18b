//! effect
// Particles whose picture wavers as things do above a fire.
uniform sampler2D _MainTex;
uniform float _distortionIntensity;
uniform vec4 _distortionScroll;
vec4 paint()
{
    vec2 place = uv * 3. + _distortionScroll.xy;
    vec4 c = texture(_MainTex, uv + (vec2(noise(place), noise(place + 17.3)) - .5) * _distortionIntensity);
    return vec4(c.rgb / max(c.a, .001), c.a) * tint;
}
