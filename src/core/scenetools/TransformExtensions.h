#pragma once

#include "Common.h"

class TransformExtensions {
 public:
  // The first of that name below the parent, depth first; null when there is none, or no parent or name.
  static Object* FindR(const Object* parent, std::string_view childName, bool ignoreCase = false) {
    return parent && !childName.empty() ? parent->FindDeep(childName, ignoreCase) : nullptr;
  }
};
