#pragma once

#include <string>
#include <vector>

// The content check's rules for items: what reads well, but couldn't be sold, carried or worn.
std::vector<std::string> CheckCatalogue();
