//! effect
vec4 paint() { return texture(_MainTex, uv) * tint; }
