// Darkens the picture but for a spot, whose place and size are fractions of it: clear inside, dark outside, soft between.
uniform float _TargetPositionX = 0.5;
uniform float _TargetPositionY = 0.5;
uniform float _Size = 0.2;
uniform float _Power = 0.7;   // the part of the size that is quite clear
uniform float _Power2 = 0.25; // the part after that in which it gets dark

vec4 paint()
{
    vec2 away = gl_FragCoord.xy / pictureSize - vec2(_TargetPositionX, _TargetPositionY);
    away.y *= pictureSize.y / pictureSize.x;
    float dark = smoothstep(_Size * _Power, _Size * (_Power + max(_Power2, 0.001)), length(away));
    return tint * vec4(1, 1, 1, dark);
}
