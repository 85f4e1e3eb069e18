// Leaves out what a mask covers. The mask lies in the world, wherever the picture is.
uniform sampler2D _Mask;
uniform vec4 _ToMask[4];

vec4 paint()
{
    vec4 there = place.x * _ToMask[0] + place.y * _ToMask[1] + place.z * _ToMask[2] + _ToMask[3];
    vec4 color = picture() * tint;
    color.a *= 1 - texture(_Mask, there.xy).a;
    return color;
}
