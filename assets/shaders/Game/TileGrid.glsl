// blended
// Lines between the tiles of a floor or wall that is being laid anew.
uniform vec4 _TileSize;

vec4 colour() {
    vec2 tiles = uv * _TileSize.xy;
    vec2 pixels = abs(fract(tiles - 0.5) - 0.5) / fwidth(tiles);
    float line = 1.0 - smoothstep(1.0, 2.0, min(pixels.x, pixels.y));
    return vec4(0.9 * line);
}
