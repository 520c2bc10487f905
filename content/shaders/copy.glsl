// A picture as it is; pass 1 lays it over what is there.
#include "full"
#pass copy depth=off cull=off
#vertex
#fragment
void main() { oColor = texture(_BlitTexture, vUv); }
#pass over depth=off cull=off blend=alpha
#vertex
#fragment
void main() { oColor = texture(_BlitTexture, vUv); }
