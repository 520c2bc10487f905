#pragma once

#include <initializer_list>
#include <string_view>

#include "engine/data/Type.h"

namespace engine {

// The 32 layers that objects stand on. Content names them; code and saved records count them.
class Layers {
 public:
  static constexpr int Count = 32;
  static constexpr int Default = 0;
  static constexpr int IgnoreRaycast = 2;  // left out of LayerMask::Default: pure trigger volumes stand here

  static int Find(std::string_view name);            // -1 when there is no such layer
  static std::span<const std::string_view> Names();  // of all, by number

  // The named layers together; a name that doesn't exist is left out, with a message.
  static LayerMask Mask(std::initializer_list<std::string_view> names);
};

}  // namespace engine
