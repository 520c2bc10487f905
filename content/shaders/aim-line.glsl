// A line of dashes that run towards its end, with a dark edge so that it shows on any ground. It can be followed through walls,
// to the middle of its blast-ring.
#property float _Dashes = 22
#include "frame"
#pass line blend=alpha depth=off cull=off
#vertex
layout(location = 0) in vec3 aPosition;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aColor;
out vec2 vUv;
out vec4 vColor;
void main() {
  vUv = aUv;
  vColor = vec4(ToLinear(aColor.rgb), aColor.a);
  gl_Position = uViewProjection * vec4(aPosition, 1.0);
}
#fragment
in vec2 vUv;
in vec4 vColor;
out vec4 oColor;
void main() {
  float across = abs(vUv.y * 2.0 - 1.0), along = abs(fract(vUv.x * _Dashes - uCamera.w * 2.5) * 2.0 - 1.0);
  float alpha = vColor.a * (1.0 - smoothstep(0.75, 1.0, across)) * mix(1.0, 0.15, smoothstep(0.6, 0.7, along));
  oColor = vec4(vColor.rgb * (1.4 * alpha * (1.0 - smoothstep(0.4, 0.7, across))), alpha);
}
