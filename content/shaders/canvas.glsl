// An element of a canvas.
#include "canvas"
#pass canvas blend=alpha depth=off cull=off
#vertex
void main() { PlaceCorner(); }
#fragment
void main() { oColor = texture(_MainTex, vUv) * vColor; }
