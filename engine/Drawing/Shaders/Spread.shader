// How far each pixel is from a dark one: 1 is REACH steps. Drawn first along one direction and then, from that, along the other.
#define SOLID
#define REACH 8
uniform vec4 _Step;

vec4 paint()
{
    float nearest = 1;
    for (int i = -REACH; i <= REACH; i++)
    {
        float there = texture(_MainTex, uv + _Step.xy * float(i)).r;
        float way = float(i) / float(REACH);
        nearest = min(nearest, there * there + way * way);
    }
    return vec4(vec3(sqrt(nearest)), 1);
}
