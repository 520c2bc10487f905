// An element of a canvas with a band of light on it. _Band: where its middle crosses the screen's lower edge and how far
// it reaches to each side, in pixels; its slant; its brightness.
#include "canvas"
#property vector _Band = 0 1 0 0
#pass canvas blend=alpha depth=off cull=off
#vertex
out float vAcross;
void main() {
  PlaceCorner();
  vAcross = (aPosition.x - aPosition.y * _Band.z - _Band.x) / _Band.y;
}
#fragment
in float vAcross;
void main() {
  oColor = texture(_MainTex, vUv) * vColor;
  oColor.rgb = mix(oColor.rgb, vec3(oColor.a), _Band.w * (1.0 - smoothstep(0.3, 1.0, abs(vAcross))));
}
