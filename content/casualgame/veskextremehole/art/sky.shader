// Behind the fight: bright in every land, and paler towards the ground.
#define SOLID
uniform vec4 _Sky = vec4(0.75, 0.91, 0.97, 1);

vec4 paint() { return vec4(mix(vec3(1), _Sky.rgb, clamp(place.y / 5.0, 0.15, 0.7)), 1); }
