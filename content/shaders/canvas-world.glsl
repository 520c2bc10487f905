#pass canvas blend=alpha depth=test cull=off
#include "canvas-world"
#vertex
#fragment
