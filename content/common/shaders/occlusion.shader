// The darkness of lib_Tarnvo.OcclusionO_Transparent: what is hidden from the sky (0), blurred (1), and laid over the picture (2).
uniform float _Intensity = 1;
uniform float _BlurAmount = 1;
uniform float _Radius = 0.5;
uniform float _Area = 1.1;
uniform sampler2D _BlurTex;
uniform sampler2D _CameraDepthTexture;

float depthAt(vec2 at)
{
    return dot(texture(_CameraDepthTexture, at).rgb, vec3(1, 1.0 / 255, 1.0 / 65025));
}

vec4 paint()
{
#if defined(PASS0)
#ifdef FAST
    const int count = 6;
#else
    const int count = 14;
#endif
    float here = depthAt(uv);
    float far = 1 - here; // the depths of perspective lie ever closer together
    float hidden = 0;
    vec2 shape = vec2(pictureSize.y / pictureSize.x, 1);
    for (int i = 0; i < count; i++)
    {
        float angle = i * 2.4 + fract(dot(gl_FragCoord.xy, vec2(0.37, 0.61))) * 6.28;
        vec2 way = vec2(cos(angle), sin(angle)) * sqrt((i + 0.5) / count) * _Radius * 0.06;
        // Of two opposite places on a plane, one is as much nearer as the other one is farther.
        vec2 nearer = (here - vec2(depthAt(uv + way * shape), depthAt(uv - way * shape))) / max(far, 0.00001);
        vec2 isAtHand = 1 - smoothstep(0.03 * _Area, 0.06 * _Area, abs(nearer)); // what is far before it hides nothing
        hidden += smoothstep(0.001, 0.015, nearer.x + nearer.y) * isAtHand.x * isAtHand.y;
    }
    return vec4(vec3(here > 0.9999 ? 1 : 1 - hidden / count), 1);
#elif defined(PASS1)
    vec2 step = 1.5 * _BlurAmount / vec2(textureSize(_MainTex, 0));
    return (texture(_MainTex, uv) * 2 + texture(_MainTex, uv + step) + texture(_MainTex, uv - step) + texture(_MainTex, uv + vec2(step.x, -step.y)) + texture(_MainTex, uv + vec2(-step.x, step.y))) / 6;
#else
    vec4 color = texture(_MainTex, uv);
    return vec4(color.rgb * mix(1, texture(_BlurTex, uv).r, clamp(_Intensity, 0, 3) * 0.6), color.a);
#endif
}
