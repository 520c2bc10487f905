#pragma once

#include <string>
#include <vector>

// For the content check: a state that a scripted moment has a soldier play, and the keys that must come from it.
struct Performance {
  std::string State;
  std::vector<std::string> Keys;
};
