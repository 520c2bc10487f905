#pass canvas blend=alpha depth=off cull=off
#include "canvas-world"
#vertex
#fragment
