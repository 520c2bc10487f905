#pragma once

#include "Common.h"

class ResourcesUtility {
 public:
  // Copies a template below parent and gives the copy, or its component T. Null, with a message, when there is no such
  // template.
  template <class T>
  static T* LoadAndInstantiateTemplate(const std::string& path, Object* parent) {
    Object* copy = Instantiate(path, parent, Types::Of<T>());
    if constexpr (std::is_same_v<T, Object>) return copy;
    else return copy ? copy->Get<T>() : nullptr;
  }

 private:
  static Object* Instantiate(const std::string& path, Object* parent, const engine::TypeInfo& type);
};
