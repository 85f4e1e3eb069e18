// Paints over a picture and keeps its outline: hits, frozen things, shadows.
uniform vec4 _TintColor = vec4(1);
uniform float _TintAmount = 1;

vec4 paint()
{
    vec4 color = picture() * tint;
    return vec4(mix(color.rgb, _TintColor.rgb, _TintAmount * _TintColor.a), color.a);
}
