// Floor and walls. They are laid for the largest room and seen only where this one is; walls stand beside its first cells.
uniform vec4 _RoomShadowSize;
uniform float _RoomShadowScaleFactor;
uniform sampler2D _RoomShadow;

bool isRoom(vec2 at) {
    vec2 cell = (max(floor(at + 0.5), 0.0) + 0.5) / _RoomShadowSize.xy;
    return texture2D(_RoomShadow, vec2(cell.x, 1.0 - cell.y)).r > 0.5;
}

vec4 colour() {
    vec3 side = towardsEye();
    bool isFloor = place.y < 1.01;
    if (!isRoom(place.xz - side.xz * 0.1)) // a side belongs to what is behind it
        discard;
    if (isFloor && side.y < 0.5 && isRoom(place.xz + side.xz * 0.1)) // between two tiles it would shine through the gap
        discard;

    float light = 1.0 - 0.06 * clamp(side.x, 0.0, 1.0);
    float foot = isFloor && side.y > 0.9 ? 1.0 - smoothstep(-0.2, 1.6, min(place.x, place.z) + 0.5) : 0.0;
    vec3 shade = mix(vec3(1.0), vec3(0.86, 0.82, 0.88), _RoomShadowScaleFactor * foot);
    return vec4(texture2D(_MainTex, uv).rgb * _Color.rgb * shade * light, 1.0);
}
