// Burns away in patches, with a glowing edge.
uniform float _SliceAmount = 0;
uniform float _BurnSeed = 0;
uniform float _BurnSize = 0.08;
uniform float _PatchCount = 12;
uniform vec4 _BurnColor = vec4(1, 0.55, 0.15, 1);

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
    float left = cloud(uv * _PatchCount) * 0.999 + 0.001 - _SliceAmount;
    if (left < 0)
        discard;
    float heat = _SliceAmount > 0 ? 1 - smoothstep(0, _BurnSize, left) : 0;
    return vec4(mix(color.rgb, _BurnColor.rgb, heat), color.a);
}
