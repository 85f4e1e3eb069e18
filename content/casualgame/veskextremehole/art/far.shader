// The castle behind the fight: paler than the fog would have it, so that the dragon stands out.
#define SOLID
#define LIT
uniform vec4 _Haze = vec4(0.92, 0.95, 1, 1);

vec4 paint() { return vec4(mix(picture().rgb * mix(inShade, inSun, sunlight()), _Haze.rgb, 0.62), 1); }
