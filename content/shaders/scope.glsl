// What the eye sees through a rifle's scope, over the whole picture: a square that stands 1 m before the scope point says
// where that is. The hairs lie on the line of sight wherever the eye is; the rim and its shadow swim as the eye moves.
#property float _Strength = 1
#property float _Outside = 0.97   // how dark it is around the sight
#property color _DotColor = 1 0.1 0.04 1
#property float _Marks = 4        // along each hair
#include "mesh"
#pass scope blend=alpha depth=off cull=off
#vertex
out vec2 vFromAim;  // both in radii of the sight
out vec2 vFromRim;
void main() {
  vec3 ahead = normalize(vec3(aRow0.z, aRow1.z, aRow2.z)), eye = vec3(aRow0.w, aRow1.w, aRow2.w) - ahead;
  vec4 aim = uViewProjection * vec4(ahead, 0.0);
  vec2 corner = aUv * 2.0 - 1.0, toRadii = uScreen.xy / min(uScreen.x * 0.96, uScreen.y * 0.6);
  vFromAim = (corner - aim.xy / max(aim.w, 0.1)) * toRadii;
  vFromRim = vFromAim - clamp((uView * vec4(eye, 1.0)).xy * 5.0, -0.25, 0.25);
  gl_Position = vec4(corner, 0.0, 1.0);
}
#fragment
in vec2 vFromAim;
in vec2 vFromRim;
out vec4 oColor;
float Within(float far, float width, float pixel) { return 1.0 - smoothstep(0.0, pixel, far - max(width, pixel * 0.3)); }
void main() {
  float pixel = fwidth(vFromAim.x), rim = length(vFromRim);
  float along = max(abs(vFromAim.x), abs(vFromAim.y)), across = min(abs(vFromAim.x), abs(vFromAim.y));
  float hairs = Within(across, mix(0.002, 0.014, smoothstep(0.56, 0.62, along)), pixel) * step(0.035, along);
  float gap = 0.56 / (_Marks + 1.0), fromMark = abs(along - gap * clamp(round(along / gap), 1.0, _Marks));
  hairs = max(hairs, Within(fromMark, 0.002, pixel) * Within(across, 0.018, pixel));
  float inside = Within(rim, 0.985, pixel), tube = Within(rim, 1.07, 0.05);
  float dark = mix(mix(_Outside, 1.0, tube), max(hairs * 0.95, 0.8 * pow(smoothstep(0.6, 1.0, rim), 3.0)), inside);
  float spot = Within(length(vFromAim), 0.009, pixel), gleam = Within(abs(rim - 1.03), 0.003, pixel * 2.0);
  vec3 color = _DotColor.rgb * (spot * 2.0) + vec3(0.03, 0.04, 0.05) * gleam * (0.7 + 0.6 * vFromRim.y);
  oColor = vec4(color, max(dark, spot)) * _Strength;
}
