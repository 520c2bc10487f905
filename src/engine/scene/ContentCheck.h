#pragma once

#include <string>
#include <vector>

namespace engine {

// Reads all of content/ and says what is wrong: unknown fields, types, operations, assets and dangling references, each
// with file, line and the nearest right name. Also classes whose Describe forgot their base.
std::vector<std::string> CheckContent();

}  // namespace engine
