// On a square that lies on the ground: the rim of a blast, waves that run out to it, and a mark in its middle. It shows
// through walls, since it is behind walls that grenades are thrown, but fainter, or it would seem to lie before them.
#property color _BaseColor = 1 1 1 1
#include "mesh"
#include "depth"
#pass ring blend=alpha depth=off cull=off
#vertex
out vec2 vPlace;
void main() {
  vec3 position, normal;
  Place(position, normal);
  vPlace = aUv * 2.0 - 1.0;
  gl_Position = uViewProjection * vec4(position, 1.0);
}
#fragment
in vec2 vPlace;
out vec4 oColor;
// Never thinner than two pixels, for it is mostly seen from the side.
float Ring(float far, float at, float width) {
  float pixel = fwidth(far);
  return 1.0 - smoothstep(0.0, pixel, abs(far - at) - max(width, pixel * 0.6));
}
void main() {
  float far = length(vPlace), wave = fract(uCamera.w * 0.9);
  float lines = max(Ring(far, 0.96, 0.015), max(Ring(far, 0.2, 0.014), Ring(far, 0.0, 0.06)));
  lines = max(lines, Ring(far, mix(0.2, 0.96, wave), 0.008) * (1.0 - wave) * 0.7);
  // Uneven ground lies a little before it, too.
  float room = EyeDepth(texture(_CameraDepthTexture, gl_FragCoord.xy * uScreen.zw).r) - EyeDepth(gl_FragCoord.z);
  float seen = mix(0.25, 1.0, smoothstep(-1.4, -0.7, room));
  float alpha = max(lines, step(far, 0.96) * (0.04 + 0.12 * far * far)) * _BaseColor.a * seen;
  oColor = vec4(_BaseColor.rgb * (1.3 * alpha), alpha);
}
