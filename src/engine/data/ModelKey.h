#pragma once

#include <string>

#include "engine/data/Type.h"

namespace engine {

// A field that names a file below content/models: "wall". A text like any other, but the content check looks it up.
struct ModelKey : std::string {
  using std::string::operator=;
};
template <>
struct SpecialKind<ModelKey> {
  static const Kind* Get();
};

}  // namespace engine
