// Toy water: strokes that wander, foam round all that stands in it, rings where something fell in.
#define LIT
uniform vec4 _DeepColor = vec4(0.56, 0.93, 0.9, 1);
uniform vec4 _FoamColor = vec4(1);
uniform sampler2D _Waves;
uniform vec4 _WavesPlace;        // how far they have wandered, and how long they are
uniform sampler2D _Waterline;    // how far it is to what stands in the water; 1 is too far to matter
uniform vec4 _WaterlineArea;     // where that lies in the world: corner and size
uniform vec4 _Foam;              // its width in that map, how far the line before it has come, the time
uniform vec4 _Rings[4];          // place, radius, strength
uniform float _RingCount;

vec4 paint()
{
    float white = texture(_Waves, place.xz / _WavesPlace.z + _WavesPlace.xy).r;
    white *= 1 - smoothstep(12, 30, distance(place, eye) / _WavesPlace.z);

    vec4 water = _DeepColor;
    vec2 at = (place.xz - _WaterlineArea.xy) / _WaterlineArea.zw;
    float toLand = at == clamp(at, 0, 1) ? texture(_Waterline, vec2(at.x, 1 - at.y)).r : 1.0;
    if (toLand < 0.99)
    {
        float shore = toLand / _Foam.x;
        float breath = 0.18 * sin(_Foam.z * 1.6 + (place.x * 9 + place.z * 7) / _WavesPlace.z);
        white = max(white * step(1.6, shore), 1 - smoothstep(0.85, 1.0, shore + breath));
        white = max(white, 0.6 * (1 - smoothstep(0.1, 0.2, abs(shore - _Foam.y))));
        water = mix(tint, _DeepColor, toLand);
    }

    for (int i = 0; i < int(_RingCount); i++)
    {
        float ring = abs(distance(place.xz, _Rings[i].xy) - _Rings[i].z);
        white = max(white, _Rings[i].w * (1 - smoothstep(0.7, 1.0, ring / (0.05 + 0.05 * _Rings[i].z))));
    }

    vec4 color = mix(water, _FoamColor, white);
    color.rgb *= mix(vec3(0.8, 0.88, 0.96), vec3(1), sunlight());
    return vec4(inFog(color.rgb), color.a);
}
