// Burns away in patches, with a glowing edge. Can be grey too.
uniform float _SliceAmount = 0; // 1: nothing is left
uniform float _BurnSeed = 0;
uniform float _BurnSize = 0.08;
uniform float _PatchSize = 10; // in pixels of the texture, since sprites are parts of large ones
uniform vec4 _BurnColor = vec4(1, 0.55, 0.15, 1);
uniform float _Grayness = 0;

float random(vec2 cell)
{
    return fract(sin(dot(cell + _BurnSeed, vec2(12.9898, 78.233))) * 43758.5453);
}

float cloud(vec2 point)
{
    vec2 cell = floor(point);
    vec2 part = smoothstep(0, 1, point - cell);
    return mix(
        mix(random(cell), random(cell + vec2(1, 0)), part.x),
        mix(random(cell + vec2(0, 1)), random(cell + vec2(1, 1)), part.x),
        part.y);
}

vec4 paint()
{
    vec4 color = picture() * tint;
    color.rgb = mix(color.rgb, vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), _Grayness);
    if (_SliceAmount <= 0)
        return color;

    float left = cloud(uv * max(vec2(textureSize(_MainTex, 0)), 120) / _PatchSize) * 0.999 - _SliceAmount;
    if (left < 0)
        discard;
    return vec4(mix(_BurnColor.rgb, color.rgb, smoothstep(0, _BurnSize, left)), color.a);
}
