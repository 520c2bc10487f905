// A whole flame on one particle: facets that stream upwards tear tongues from it. A particle's red is its heat, and its
// alpha how much of it is left.
#property texture _MainTex = white repeat
#property float _Cover = 0.9   // how much of what is behind it hides; 0 only adds light
#property float _Density = 1   // less lets one see through all of it
#property float _Foot = 4      // how blunt it is there; 1 makes it as sharp as its tip
#property float _Speed = 0.9   // of the tongues, in flames a second
#include "frame"
#pass flame blend=alpha depth=test cull=off
#vertex
layout(location = 0) in vec3 aPosition;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aColor;
out vec2 vUv;
out vec2 vFacet;
out vec2 vState;
void main() {
  vUv = vec2(aUv.x * 2.0 - 1.0, aUv.y);
  vFacet = vec2(aUv.x * 0.7 + aPosition.x * 0.31 + aPosition.z * 0.23, aUv.y * 0.35 - fract(uCamera.w * _Speed));
  vState = aColor.ra;
  gl_Position = uViewProjection * vec4(aPosition, 1.0);
}
#fragment
in vec2 vUv;
in vec2 vFacet;
in vec2 vState;
out vec4 oColor;
void main() {
  float facet = texture(_MainTex, vFacet).r - 0.5, up = vUv.y, ends = min(min(up * 3.0, (1.0 - up) * 4.0), 1.0);
  float depth = min(up * _Foot, 0.95 - up) - abs(vUv.x + facet * up * 0.6) * 1.3 + facet * (0.2 + 1.3 * up) * ends + vState.y - 1.0;
  float hot = depth - (1.0 - vState.x) * 0.7 - up * 0.2;
  vec3 glow = mix(vec3(1.5, 0.17, 0.01) * vState.x * vState.x, vec3(2.7, 0.72, 0.03), smoothstep(0.15, 0.18, hot));
  glow = mix(glow, vec3(3.6, 1.6, 0.12), smoothstep(0.44, 0.48, hot));
  float alpha = _Density * smoothstep(0.0, 0.04, depth) * mix(0.8 * min(vState.x * 2.0, 1.0), 1.0, smoothstep(0.0, 0.2, hot));
  oColor = vec4(glow * alpha, alpha * _Cover);
}
