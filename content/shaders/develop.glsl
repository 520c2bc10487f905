#include "develop"
#pass develop depth=off cull=off
#vertex
#fragment
#pass over depth=off cull=off blend=alpha
#vertex
#fragment
