// Dyes what is berry in a picture. Skin and ink stay.
uniform vec4 _Coat = vec4(1);

vec4 paint()
{
    vec4 color = picture() * tint;
    if (color.r <= color.b || color.b <= color.g) return color;
    float glint = clamp((color.g / color.r - 0.28) / 0.72, 0.0, 1.0);
    return vec4(mix(_Coat.rgb, vec3(1), glint) * min(color.r / 0.92, 1.0), color.a);
}
