// Solid things in the light of the scene.
#include "lit"
#pass lit joins=on
#vertex
#fragment
