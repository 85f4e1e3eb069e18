// The ground of the lot: slabs in the colours of the season, with the lines of its bays.
#define SOLID
#define LIT
uniform vec4 _Tiling = vec4(3, 1, 0, 0); // bays side by side
uniform vec4 _Lot = vec4(10, 14, 0, 0);  // its size
uniform float _BlendCoef = 0;            // how much the lines have faded
uniform float _Season = 0;               // summer, autumn, winter

vec3 weights = vec3(0.4, 0.4, 0.2);

vec3 slab()
{
    vec2 cell = floor((place.xz + 0.25) * 0.5);
    bool isDark = mod(cell.x + cell.y, 2.0) > 0.5;
    return _Season < 0.5 ? (isDark ? vec3(0.949, 0.867, 0.698) : vec3(0.984, 0.925, 0.816))
        : _Season < 1.5 ? (isDark ? vec3(0.827, 0.792, 0.941) : vec3(0.906, 0.882, 0.973))
        : (isDark ? vec3(0.961, 0.835, 0.769) : vec3(0.988, 0.902, 0.855));
}

vec4 paint()
{
    float brightness = dot(mix(inShade, inSun, sunlight()), weights) / max(dot(tint.rgb, weights), 0.001);
    float bay = (place.x + 0.25) / (_Lot.x + 0.5) * _Tiling.x;
    float width = (_Lot.x + 0.5) / _Tiling.x;
    float across = abs(fract(bay + 0.5) - 0.5) * width;            // units to the next line
    float edge = min(place.z + 0.25, _Lot.y + 0.25 - place.z);     // and to the edge of the lot
    float line = (1 - smoothstep(0.05, 0.08, across)) * (1 - smoothstep(4.6, 4.7, edge));
    return vec4(inFog(mix(slab() * brightness, vec3(1), 0.85 * line * (1 - _BlendCoef))), 1);
}
