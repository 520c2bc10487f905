// A flock that circles the middle of its mesh, in one draw. Each bird stands on a ring whose radius is a multiple of 3 m, with
// its wings across it: so a corner knows its bird's speed, and how far out on a wing it is.
#property float _Speed = 4.5  // metres a second
#include "mesh"
#pass gulls cull=off
#vertex
centroid out vec3 vColor;
void main() {
  float radius = length(aPosition.xz), ring = round(radius / 3.0), wing = abs(radius - ring * 3.0), time = uCamera.w + aRow0.w;
  float own = ring * 2.4 + aPosition.y * 0.7, beating = smoothstep(-0.3, 0.4, sin(time * 0.7 + own));
  float turn = time * _Speed / (ring * 3.0), lift = wing * (0.45 - 0.35 * wing + 0.6 * beating * sin(time * 9.0 + own - wing * 1.5));
  vec4 point = vec4(aPosition, 1.0);
  point.xz = mat2(cos(turn), sin(turn), -sin(turn), cos(turn)) * point.xz;
  point.y += lift + (radius - ring * 3.0) * 0.3 + sin(time * 0.5 + own) * 0.8;
  vec3 position = vec3(dot(aRow0, point), dot(aRow1, point), dot(aRow2, point));
  vec4 haze = HazeAt(position);
  vColor = mix(aShade.rgb * (uSkyLight.rgb + uSunColor.rgb * 0.55), haze.rgb, haze.a);
  gl_Position = uViewProjection * vec4(position, 1.0);
}
#fragment
centroid in vec3 vColor;
out vec4 oColor;
void main() { oColor = vec4(vColor, 1.0); }
