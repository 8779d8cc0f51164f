// What is chosen, white on nothing: its edge becomes a line.
vec4 colour() {
    if (texture2D(_MainTex, uv).a < 0.5)
        discard;
    return vec4(1.0);
}
