// blended
// A soft round spot in the colour of the particle.
vec4 colour() {
    float edge = smoothstep(0.5, 0.38, length(uv - 0.5));
    return _Color * tint * edge;
}
