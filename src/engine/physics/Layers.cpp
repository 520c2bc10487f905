#include "engine/physics/Layers.h"

#include "engine/base/Log.h"

namespace engine {

// Saved records hold the numbers: give a new layer a free one, and never move an old one.
static constexpr std::string_view All[Layers::Count] = {
    "Default", "Ground", "IgnoreRaycast", "Water", "Player", "Actors", "Equip", "Ui",
};

int Layers::Find(std::string_view name) {
  for (int layer = 0; layer < Count; ++layer)
    if (!name.empty() && All[layer] == name) return layer;
  return -1;
}

std::span<const std::string_view> Layers::Names() { return All; }

LayerMask Layers::Mask(std::initializer_list<std::string_view> names) {
  LayerMask mask;
  for (std::string_view name : names) {
    int layer = Find(name);
    if (layer < 0)
      Log::Error(format("There is no layer \"{}\". The names stand in src/engine/physics/Layers.cpp.", name));
    else mask.Bits |= 1u << layer;
  }
  return mask;
}

}  // namespace engine
