//! mesh
#ifdef VERTEX
void shape() { gl_Position = shadowProjection * vec4(world, 1); }
#else
vec4 paint() { return vec4(1); }
#endif
