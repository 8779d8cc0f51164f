// The light is in the picture. Only the side towards +x is a little darker, whatever way the thing is turned.
uniform vec4 _Forward;

vec4 colour() {
    vec3 side = normalize(cross(dFdx(place), dFdy(place)));
    side *= -sign(dot(side, _Forward.xyz)); // towards the eye
    float light = 1.0 - 0.06 * clamp(side.x, 0.0, 1.0);
    return vec4(texture2D(_MainTex, uv).rgb * _Color.rgb * light, 1.0);
}
