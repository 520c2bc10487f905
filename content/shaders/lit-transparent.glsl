// Glass, water: things that show what is behind them.
#pass lit blend=alpha depth=test
#define TRANSPARENT
#include "lit"
#vertex
#fragment
