// Known to every shader: the camera, its light and the time.
layout(std140) uniform Frame
{
    mat4 viewProjection;
    mat4 shadowProjection;
    mat4 skyToWorld;
    vec4 eye;               // w: focal length
    vec4 picture;           // width, height, size of a pixel
    vec4 lightDirection;    // w: 1 when there is a shadow map
    vec4 rimDirection;
    vec4 rimColour;
    vec4 hazeColour;        // w: density
    vec4 sunTint;         // what the sun's light makes of colours
    vec4 shadeTint;       // and what is left of it in the shade
    vec4 time;              // x: seconds; yzw: colour on the stage
};

/* The stage, not the fighters, takes on the colour of what happens there. */
vec3 dimmed(vec3 c) { return c * time.yzw; }

/* How dark it is behind the fighters, 0 to 1. */
float night() { return 1. - smoothstep(.30, .72, dot(hazeColour.rgb * time.yzw, vec3(.30, .59, .11))); }

/* Where a panorama shows what lies in this direction: the whole circle from left to right, 60 degrees up and down. */
vec2 skyPlace(vec3 d) { return vec2(atan(d.x, d.z) / 6.2831853 + .5, clamp(.5 - asin(d.y) / 2.0944, .002, .998)); }

float hash(vec2 p)
{
    vec3 q = fract(p.xyx * .1031);
    q += dot(q, q.yzx + 33.33);
    return fract((q.x + q.y) * q.z);
}

float noise(vec2 p)
{
    vec2 i = floor(p), f = fract(p);
    f = f * f * (3. - 2. * f);
    return mix(mix(hash(i), hash(i + vec2(1, 0)), f.x), mix(hash(i + vec2(0, 1)), hash(i + vec2(1, 1)), f.x), f.y);
}
