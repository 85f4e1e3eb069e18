// The ground of the lot, paved, with the lines of its bays; and all that is green around it. Wider lots come later in the
// year: eight cells are summer, nine autumn, ten winter.
#define SOLID
#define LIT
uniform vec4 _Tiling = vec4(3, 1, 0, 0); // bays side by side
uniform vec4 _Lot = vec4(10, 14, 0, 0);  // its size
uniform float _BlendCoef = 0;            // how much the lines have faded

vec3 weights = vec3(0.4, 0.4, 0.2);

// What grows, by the palette's colour that it has in summer.
vec3 grown(vec3 told, int season)
{
    bool isGreen = told.g > told.r * 1.1 && told.g > told.b * 1.1;
    bool isFlower = told.r > 0.99 && told.g > 0.5 && told.b < 0.75;
    if (season == 0 || !(isGreen || isFlower))
        return told;
    if (season == 1)
        return isFlower ? vec3(1.000, 0.541, 0.235) : told.r > 0.6 ? vec3(0.905, 0.875, 0.600) : told.g < 0.45 ? vec3(0.612, 0.231, 0.043) : vec3(1.000, 0.604, 0.216);
    float snow = isFlower || told.r > 0.6 ? 1.0 : told.g < 0.45 ? 0.0 : smoothstep(0.62, 0.7, shine);
    return mix(told * 0.9, vec3(0.880, 0.918, 0.980), snow);
}

vec4 paint()
{
    vec3 light = mix(inShade, inSun, sunlight());
    float brightness = dot(light, weights) / max(dot(tint.rgb, weights), 0.001);
    int season = _Lot.x < 8.5 ? 0 : _Lot.x < 9.5 ? 1 : 2;
    vec2 inside = min(place.xz + 0.27, _Lot.xy + 0.27 - place.xz);
    if (min(inside.x, inside.y) < 0)
    {
        vec3 color = grown(tint.rgb, season);
        return vec4(inFog(color == tint.rgb ? light : color * brightness), 1);
    }

    vec2 slab = floor((place.xz + 0.25) * 0.5);
    bool isDark = mod(slab.x + slab.y, 2.0) > 0.5;
    vec3 ground = season == 0 ? (isDark ? vec3(0.949, 0.867, 0.698) : vec3(0.984, 0.925, 0.816))
        : season == 1 ? (isDark ? vec3(0.827, 0.792, 0.941) : vec3(0.906, 0.882, 0.973))
        : (isDark ? vec3(0.961, 0.835, 0.769) : vec3(0.988, 0.902, 0.855));
    float bay = (place.x + 0.25) / (_Lot.x + 0.5) * _Tiling.x;
    float width = (_Lot.x + 0.5) / _Tiling.x;
    float across = abs(fract(bay + 0.5) - 0.5) * width;            // units to the next line
    float edge = min(place.z + 0.25, _Lot.y + 0.25 - place.z);     // and to the edge of the lot
    float line = (1 - smoothstep(0.05, 0.08, across)) * (1 - smoothstep(4.6, 4.7, edge));
    return vec4(inFog(mix(ground * brightness, vec3(1), 0.85 * line * (1 - _BlendCoef))), 1);
}
