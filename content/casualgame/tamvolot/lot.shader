// The ground in the season: the slabs of the lot with the lines of its bays, and the roads round it.
#define SOLID
#define LIT
uniform vec4 _Tiling = vec4(3, 1, 0, 0); // bays side by side
uniform vec4 _Lot = vec4(10, 14, 0, 0);  // its size
uniform float _BlendCoef = 0;            // how much the lines have faded
uniform float _Season = 0;               // summer, autumn, winter, beach

vec3 weights = vec3(0.4, 0.4, 0.2);

vec3 slab()
{
    vec2 cell = floor((place.xz + 0.25) * 0.5);
    bool isDark = mod(cell.x + cell.y, 2.0) > 0.5;
    return _Season < 0.5 ? (isDark ? vec3(0.949, 0.867, 0.698) : vec3(0.984, 0.925, 0.816))
        : _Season < 1.5 ? (isDark ? vec3(0.827, 0.792, 0.941) : vec3(0.906, 0.882, 0.973))
        : _Season < 2.5 ? (isDark ? vec3(0.961, 0.835, 0.769) : vec3(0.988, 0.902, 0.855))
        : (isDark ? vec3(0.722, 0.902, 0.878) : vec3(0.820, 0.945, 0.925));
}

// How near a seam between stones or planks is.
float seam(vec2 size, float shift)
{
    vec2 stone = place.xz / size;
    stone.x += shift * floor(stone.y);
    vec2 near = (0.5 - abs(fract(stone) - 0.5)) * size;
    return 1 - smoothstep(0.03, 0.09, min(near.x, near.y));
}

vec3 road()
{
    return _Season < 0.5 ? vec3(0.667, 0.702, 0.780)                                             // asphalt
        : _Season < 1.5 ? mix(vec3(0.757, 0.655, 0.600), vec3(0.722, 0.616, 0.561), seam(vec2(1.2, 0.7), 0.5)) // cobbles
        : _Season < 2.5 ? vec3(0.690, 0.765, 0.870)                                              // ice
        : mix(vec3(0.824, 0.678, 0.498), vec3(0.773, 0.624, 0.447), seam(vec2(5.0, 0.8), 0.37)); // planks
}

vec4 paint()
{
    float brightness = dot(mix(inShade, inSun, sunlight()), weights) / max(dot(tint.rgb, weights), 0.001);
    if (place.x < -0.25 || place.z < -0.25 || place.x > _Lot.x + 0.25 || place.z > _Lot.y + 0.25)
        return vec4(inFog(road() * brightness), 1);

    float bay = (place.x + 0.25) / (_Lot.x + 0.5) * _Tiling.x;
    float width = (_Lot.x + 0.5) / _Tiling.x;
    float across = abs(fract(bay + 0.5) - 0.5) * width;            // units to the next line
    float edge = min(place.z + 0.25, _Lot.y + 0.25 - place.z);     // and to the edge of the lot
    float line = (1 - smoothstep(0.05, 0.08, across)) * (1 - smoothstep(4.6, 4.7, edge));
    return vec4(inFog(mix(slab() * brightness, vec3(1), 0.85 * line * (1 - _BlendCoef))), 1);
}
