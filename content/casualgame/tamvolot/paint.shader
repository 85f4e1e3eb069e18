// The painted parts of cars. Their meshes are white; "_Color" holds the paint, which is mixed at less than half its strength.
#define SOLID
#define LIT
uniform vec4 _Albedo = vec4(0); // shines up for a moment
uniform float _GrayscaleIntensity = 0;

const float strength = 255.0 / 105.0;

vec4 paint()
{
    vec3 color = mix(inShade, inSun, sunlight()) * strength;
    color = mix(color, vec3(1, 0.9, 0.95), 0.1); // softer, like the rest of the toys
    color = mix(color, vec3(1, 1, 0.97), 0.28 * smoothstep(0.955, 0.985, shine));
    float grey = 0.35 + 0.5 * dot(color, vec3(0.299, 0.587, 0.114));
    color = mix(color, vec3(grey), 0.85 * _GrayscaleIntensity) + _Albedo.rgb;
    return vec4(inFog(color), 1);
}
