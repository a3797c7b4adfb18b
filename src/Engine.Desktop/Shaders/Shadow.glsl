//! mesh
#ifdef VERTEX
// What the sun sees first would shade itself in stripes, so it casts from a little deeper. Far sides alone would leave holes: clothes
// are open below, and whoever sits has his far side in the ground.
void shape()
{
    float depth = dot(worldNormal, lightDirection.xyz) > 0. ? .06 : 0.;
    gl_Position = shadowProjection * vec4(world - lightDirection.xyz * depth, 1);
}
#else
vec4 paint() { return vec4(1); }
#endif
