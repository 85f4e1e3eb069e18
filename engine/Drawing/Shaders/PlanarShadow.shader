// The shadow that a solid throws onto a plane, flat on it. "PlanarProjectMT" leads there.
#define PLANAR
uniform vec4 _Shadow_Color = vec4(0.2, 0.15, 0.5, 0.32);

vec4 paint()
{
    return _Shadow_Color;
}
