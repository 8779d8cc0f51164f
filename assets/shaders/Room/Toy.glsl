// The light is in the picture. Only the side towards +x is a little darker, whatever way the thing is turned.
vec4 colour() {
    float light = 1.0 - 0.06 * clamp(towardsEye().x, 0.0, 1.0);
    return vec4(texture2D(_MainTex, uv).rgb * _Color.rgb * light, 1.0);
}
