#define ADDITIVE

vec4 paint()
{
    return picture() * tint;
}
