// Several pictures on canvases at once: a corner's depth says which one it shows.
#include "canvas"
#property texture _Picture1 = white
#property texture _Picture2 = white
#property texture _Picture3 = white
#property texture _Picture4 = white
#property texture _Picture5 = white
#property texture _Picture6 = white
#property texture _Picture7 = white
#property texture _Picture8 = white
#property texture _Picture9 = white
#pass canvas blend=alpha depth=off cull=off
#vertex
flat out float vPicture;
void main() {
  PlaceCorner();
  vPicture = aPosition.z;
}
#fragment
flat in float vPicture;
vec4 Shown() {
  if (vPicture < 0.5) return texture(_MainTex, vUv);
  if (vPicture < 1.5) return texture(_Picture1, vUv);
  if (vPicture < 2.5) return texture(_Picture2, vUv);
  if (vPicture < 3.5) return texture(_Picture3, vUv);
  if (vPicture < 4.5) return texture(_Picture4, vUv);
  if (vPicture < 5.5) return texture(_Picture5, vUv);
  if (vPicture < 6.5) return texture(_Picture6, vUv);
  if (vPicture < 7.5) return texture(_Picture7, vUv);
  if (vPicture < 8.5) return texture(_Picture8, vUv);
  return texture(_Picture9, vUv);
}
void main() { oColor = Shown() * vColor; }
