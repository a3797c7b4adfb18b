//! filter
// A picture of the window that fades over what has come after it.

uniform float _Strength, _Scale = 1.;
uniform vec4 _Part = vec4(1);

vec4 result(vec2 at) { return vec4(texture(source, (at - .5) * _Part.xy / _Scale + .5).rgb, 1) * _Strength; }
