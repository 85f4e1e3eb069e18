// Cuts round holes. Their places are those of the board, which has a hundred units in one of the world.
uniform vec4 _PointsArr[20];
uniform float _PointCount;
uniform float _Radius = 21;

vec4 paint()
{
    vec4 color = picture() * tint;
    for (int i = 0; i < int(_PointCount); i++)
        color.a *= smoothstep(_Radius - 0.7, _Radius + 0.7, distance(place.xy * 100, _PointsArr[i].xy));
    return color;
}
