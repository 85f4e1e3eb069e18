#ifdef UI_BLINK
uniform float _UseUIBlink = 0; // how bright it gets, twice a second
#endif

vec4 paint()
{
    vec4 color = picture() * tint;
#ifdef UI_BLINK
    color.rgb = mix(color.rgb, vec3(1), _UseUIBlink * (0.2 - 0.2 * cos(seconds * 12.6)));
#endif
    return color;
}
