#define SOLID

vec4 paint()
{
    vec4 color = picture() * tint;
    return vec4(inFog(color.rgb), color.a);
}
