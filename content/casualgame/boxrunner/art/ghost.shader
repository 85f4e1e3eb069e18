// Somebody who was there a moment ago: light at his edges, and a little of his own colours.
#define ADDITIVE
uniform float _FresnelStrength = 0;      // how narrow the edge is
uniform float _FresnelColorStrength = 0; // how bright it is
uniform float _MainTexStrength = 0;
uniform float _Alpha = 1;

vec4 paint()
{
    vec3 facing = normalize(cross(dFdx(place), dFdy(place)));
    float edge = pow(1 - abs(dot(facing, normalize(eye - place))), 1 + _FresnelStrength);
    return vec4(tint.rgb * (_MainTexStrength * picture().rgb + _FresnelColorStrength * edge), _Alpha);
}
