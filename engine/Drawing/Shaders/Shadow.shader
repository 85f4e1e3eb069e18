// Only its depth counts: what the sun sees first keeps the light from what is behind.
#define SOLID

vec4 paint()
{
    return vec4(1);
}
