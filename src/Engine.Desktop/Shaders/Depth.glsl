// Only how far away things are, seen from the sun.
#vertex
layout(location=0) in vec3 position;
uniform mat4 viewProjection, model;
void main() { gl_Position = viewProjection * model * vec4(position, 1); }
#fragment
void main() { }
