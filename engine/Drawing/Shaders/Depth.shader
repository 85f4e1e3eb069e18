#define SOLID
// How far away a pixel is, from 0 to 1, in three digits of 256.
vec4 paint()
{
    vec3 digits = fract(gl_FragCoord.z * vec3(1, 255, 65025));
    return vec4(digits - digits.yzz * vec3(1.0 / 255, 1.0 / 255, 0), 1);
}
