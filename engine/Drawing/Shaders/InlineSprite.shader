// Small pictures in a text. With SPRITE_ANIMATION, each steps through the cells to the right of its first one.
#ifdef SPRITE_ANIMATION
uniform float _CellSize = 1;   // in parts of the texture's width
uniform float _CellAmount = 1;
uniform float _Speed = 10;     // cells a second
uniform float _Clock;
#endif

vec4 paint()
{
    vec2 at = uv;
#ifdef SPRITE_ANIMATION
    at.x += floor(mod(_Clock * _Speed, max(_CellAmount, 1.0))) * _CellSize;
#endif
    return texture(_MainTex, at) * tint;
}
