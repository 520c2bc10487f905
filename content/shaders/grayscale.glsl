// The finished picture without its colours, a little harder, and darker towards the corners.
#include "full"
#pass grayscale depth=off cull=off
#vertex
#fragment
void main() {
  float grey = dot(texture(_BlitTexture, vUv).rgb, vec3(0.299, 0.587, 0.114));
  vec2 fromMiddle = vUv - 0.5;
  grey = mix(grey, smoothstep(0.0, 1.0, grey), 0.35) * (0.95 - 0.8 * dot(fromMiddle, fromMiddle));
  oColor = vec4(vec3(grey), 1.0);
}
