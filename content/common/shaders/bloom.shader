// The glow of lib_Tarnvo.Bloom_Opaque: what is bright (0), made smaller (1), made larger again (2), and added (3).
uniform float _BlurAmount;
uniform vec4 _BloomColor = vec4(1);
uniform vec4 _BloomData;
uniform sampler2D _BloomTex;

const float most = 8; // how bright a packed colour can be

vec4 pack(vec3 color)
{
#ifdef _USE_RGBM
    float size = clamp(max(max(color.r, color.g), color.b) / most, 1.0 / 255, 1);
    size = ceil(size * 255) / 255;
    return vec4(color / (size * most), size);
#else
    return vec4(color, 1);
#endif
}

vec3 unpack(vec4 color)
{
#ifdef _USE_RGBM
    return color.rgb * color.a * most;
#else
    return color.rgb;
#endif
}

vec3 glow(sampler2D from, vec2 at)
{
    return unpack(texture(from, at));
}

// Four places round the pixel.
vec3 around(sampler2D from, float way)
{
    vec2 step = way / vec2(textureSize(from, 0));
    return (glow(from, uv + step) + glow(from, uv - step) + glow(from, uv + vec2(step.x, -step.y)) + glow(from, uv + vec2(-step.x, step.y))) / 4;
}

vec4 paint()
{
#if defined(PASS0)
    vec3 color = pow(texture(_MainTex, uv).rgb, vec3(2.2));
    float bright = max(max(color.r, color.g), color.b);
    float soft = clamp(bright - _BloomData.y, 0, _BloomData.z);
    float part = max(soft * soft * _BloomData.w, bright - _BloomData.x) / max(bright, 0.0001);
    return pack(color * max(part, 0));
#elif defined(PASS1)
    return pack(around(_MainTex, 1));
#elif defined(PASS2)
    return pack(mix(glow(_MainTex, uv), around(_BloomTex, 0.5), _BlurAmount));
#else
    vec4 color = texture(_MainTex, uv);
    vec3 light = pow(color.rgb, vec3(2.2)) + around(_BloomTex, 0.5) * _BloomColor.rgb;
    return vec4(pow(light, vec3(1 / 2.2)), color.a);
#endif
}
