// The ground of the lot, with the lines of its bays.
#define SOLID
#define LIT
uniform vec4 _Tiling = vec4(3, 1, 0, 0); // bays side by side
uniform vec4 _Lot = vec4(10, 14, 0, 0);  // its size
uniform float _BlendCoef = 0;            // how much the lines have faded

vec4 paint()
{
    vec3 ground = mix(inShade, inSun, sunlight());
    float bay = (place.x + 0.25) / (_Lot.x + 0.5) * _Tiling.x;
    float width = (_Lot.x + 0.5) / _Tiling.x;
    float across = abs(fract(bay + 0.5) - 0.5) * width;            // units to the next line
    float edge = min(place.z + 0.25, _Lot.y + 0.25 - place.z);     // and to the edge of the lot
    float line = (1 - smoothstep(0.05, 0.08, across)) * (1 - smoothstep(4.6, 4.7, edge));
    return vec4(inFog(mix(ground, vec3(1), 0.85 * line * (1 - _BlendCoef))), 1);
}
