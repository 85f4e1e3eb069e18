// Toys in the sun: soft shade, a small highlight, shadows and fog.
#define SOLID
#define LIT
uniform float _Shine = 0.28;
uniform vec4 _EmissionColor = vec4(0); // light of its own
#ifdef LIGHTMAP
uniform sampler2D _Lightmap; // light that was worked out beforehand, by the second UVs
uniform vec4 _Lightmap_ST = vec4(1, 1, 0, 0);
#endif

vec4 paint()
{
    vec4 base = picture();
    float sun = sunlight();
    vec3 color = base.rgb * mix(inShade, inSun, sun);
#ifdef LIGHTMAP
    color *= texture(_Lightmap, uv2 * _Lightmap_ST.xy + _Lightmap_ST.zw).rgb;
#endif
    color = mix(color, vec3(1, 1, 0.97), _Shine * sun * smoothstep(0.955, 0.985, shine));
    color += _EmissionColor.rgb;
    return vec4(inFog(color), base.a * tint.a);
}
