// What lamps do to the air and the ground (art/night.py). Every face is a square whose colour says which corner this is (red,
// green), how large it is (blue) and how bright (alpha). One that looks up lies there as a pool; one that looks down hangs
// from its place as a cone; any other is a halo.
#property color _BaseColor = 1 0.75 0.45 1
#property texture _Pattern = white repeat  // the ground's; blurred, for pools lie on gravel too
#property float _Metres = 12               // after which it repeats
#include "mesh"
#pass lamplight blend=alpha depth=test cull=off
#vertex
out vec3 vPosition;
out vec3 vCorner;  // and the kind: 1 pool, -1 cone, 0 halo
out float vBright;
void main() {
  vec3 normal;
  Place(vPosition, normal);
  vCorner = vec3(step(0.5, aShade.rg) * 2.0 - 1.0, round(normalize(normal).y));
  float size = aShade.b * aShade.b * 16.0 * length(aRow1.xyz), far = distance(uCamera.xyz, vPosition);
  vec3 toEye = (uCamera.xyz - vPosition) / far, right = normalize(vec3(toEye.z, 0.0, -toEye.x));
  vBright = aShade.a * (1.0 - 0.6 * HazeAt(vPosition).a);
  if (vCorner.z < 0.5) vBright *= smoothstep(2.0, 6.0, far);
  if (vCorner.z == 0.0) vPosition += (right * vCorner.x + cross(toEye, right) * vCorner.y + toEye * 0.6) * size;
  if (vCorner.z < -0.5) vPosition += (right * vCorner.x * 0.6 + vec3(0.0, vCorner.y * 0.5 - 0.5, 0.0)) * size;
  gl_Position = uViewProjection * vec4(vPosition, 1.0);
}
#fragment
in vec3 vPosition;
in vec3 vCorner;
in float vBright;
out vec4 oColor;
void main() {
  float left = max(1.0 - dot(vCorner.xy, vCorner.xy), 0.0), down = 0.5 - 0.5 * vCorner.y;
  float ground = textureLod(_Pattern, vPosition.xz / _Metres, 4.0).r;
  float light = left * left * (0.03 / (1.02 - left) + 0.1);
  if (vCorner.z > 0.5) light = left * left * (0.4 + 0.6 * left) * (0.1 + 1.1 * ground);
  if (vCorner.z < -0.5) light = (1.0 - smoothstep(0.3, 1.0, abs(vCorner.x) / (0.05 + 0.95 * down))) * (1.0 - down) * (1.0 - down) * 0.3;
  oColor = vec4(_BaseColor.rgb * (light * vBright), 0.0);
}
