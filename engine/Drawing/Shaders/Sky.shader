// A clear sky in three colours or, with a texture, a picture all around.
#define SOLID
uniform vec4 _TopColor = vec4(0.45, 0.72, 0.95, 1);
uniform vec4 _HorizonColor = vec4(0.87, 0.95, 1, 1);
uniform vec4 _GroundColor = vec4(0.75, 0.85, 0.8, 1);
uniform float _Rotation; // in degrees

vec4 paint()
{
    vec3 direction = normalize(place - eye);
#ifdef PLAIN
    vec3 far = direction.y > 0 ? _TopColor.rgb : _GroundColor.rgb;
    return vec4(mix(_HorizonColor.rgb, far, sqrt(abs(direction.y))), 1);
#else
    float around = atan(direction.x, direction.z) / 6.2831853 + _Rotation / 360;
    return textureLod(_MainTex, vec2(around, acos(direction.y) / 3.14159265), 0);
#endif
}
