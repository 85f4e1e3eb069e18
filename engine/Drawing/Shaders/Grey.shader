uniform float _Grayness = 1;

vec4 paint()
{
    vec4 color = picture() * tint;
    float grey = dot(color.rgb, vec3(0.299, 0.587, 0.114));
    return vec4(mix(color.rgb, vec3(grey), _Grayness), color.a);
}
