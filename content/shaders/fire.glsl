// Burning gas that cools into soot. A particle's red is its heat, and its alpha how much of it is left; the picture's
// grey says which of its lobes are the last to go dark.
#property texture _MainTex = white
#property color _Soot = 0.2 0.17 0.15 1
#property float _Behind = 0  // metres: it is drawn as if it were that much farther off, behind those who stand in it
#include "frame"
#pass fire blend=alpha depth=test cull=off
#vertex
layout(location = 0) in vec3 aPosition;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aColor;
out vec2 vUv;
out vec2 vState;
out vec3 vSoot;
void main() {
  vUv = aUv;
  vState = aColor.ra;
  vec4 haze = HazeAt(aPosition);
  vSoot = mix(_Soot.rgb * (uSunColor.rgb * 0.45 + mix(uGroundLight.rgb, uSkyLight.rgb, 0.7)), haze.rgb, haze.a);
  gl_Position = uViewProjection * vec4(aPosition + normalize(aPosition - uCamera.xyz) * _Behind, 1.0);
}
#fragment
in vec2 vUv;
in vec2 vState;
in vec3 vSoot;
out vec4 oColor;
void main() {
  vec4 picture = texture(_MainTex, vUv);
  float lobe = picture.r / max(picture.a, 0.001);
  float heat = max(vState.x * (0.6 + 0.9 * lobe) - 0.35, 0.0), square = heat * heat;
  vec3 glow = vec3(5.0 * square, 1.9 * square * heat, 0.12 * square * square);
  float alpha = picture.a * smoothstep(0.0, 0.6, lobe + 1.6 * vState.y - 1.0);
  oColor = vec4((vSoot * ((0.45 + 1.1 * lobe) * (1.0 - min(heat * 1.5, 1.0))) + glow) * alpha, alpha);
}
