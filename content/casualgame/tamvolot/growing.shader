// What grows around the lot. It is modelled in the palette's colours as in summer, and painted here as in the season.
#define SOLID
#define LIT
uniform float _Season = 0; // summer, autumn, winter, beach

vec3 weights = vec3(0.4, 0.4, 0.2);
vec3 snow = vec3(0.880, 0.918, 0.980);

vec3 inAutumn(bool isFlower, bool isLawn, bool isOutline)
{
    return isFlower ? vec3(1.000, 0.541, 0.235) // fallen leaves
        : isLawn ? vec3(0.905, 0.875, 0.600)
        : isOutline ? vec3(0.612, 0.231, 0.043)
        : vec3(1.000, 0.604, 0.216);
}

vec4 paint()
{
    vec3 summer = tint.rgb;
    vec3 light = mix(inShade, inSun, sunlight());
    bool isGreen = summer.g > summer.r * 1.1 && summer.g > summer.b * 1.1;
    bool isFlower = summer.r > 0.99 && summer.g > 0.5 && summer.b < 0.75;
    if (_Season < 0.5 || !(isGreen || isFlower))
        return vec4(inFog(light), 1);

    bool isLawn = isGreen && summer.r > 0.6;
    if (_Season > 2.5)
        return vec4(inFog(isLawn ? vec3(0.996, 0.910, 0.741) * dot(light, weights) / dot(summer, weights) : light), 1);

    bool isOutline = isGreen && summer.g < 0.45;
    float covered = isFlower || isLawn ? 1.0 : isOutline ? 0.0 : smoothstep(0.62, 0.7, shine); // snow lies on top
    vec3 color = _Season < 1.5 ? inAutumn(isFlower, isLawn, isOutline) : mix(summer * 0.9, snow, covered);
    return vec4(inFog(color * dot(light, weights) / max(dot(summer, weights), 0.001)), 1);
}
