// blended
// Shadows on the ground, glass, sparks: what is behind shines through.
vec4 colour() {
    vec4 picture = texture2D(_MainTex, uv) * _Color;
    return vec4(picture.rgb * picture.a, picture.a) * tint;
}
