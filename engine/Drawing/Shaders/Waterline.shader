// Seen from above, from the height of the water: where the first thing below is seen from inside, something solid stands.
#define SOLID

vec4 paint()
{
    return gl_FrontFacing ? vec4(1) : vec4(0, 0, 0, 1);
}
