/*
 * Keeps the list of enabled renderers, and the materials and value overrides each one has.
 * OnEnable and OnDisable must come in pairs, as _place holds only in between; a subclass that
 * overrides them has to call these too.
 */
#include "engine/render/renderers/Renderer.h"

#include <algorithm>

namespace engine {

namespace {
std::vector<Renderer*> all;
}

const std::vector<Renderer*>& Renderer::All() { return all; }

void Renderer::OnEnable() {
  _place = all.size();
  all.push_back(this);
}

// The last renderer moves into the gap, which makes removal quick but changes the order, so nobody
// may walk All() while renderers turn off.
void Renderer::OnDisable() {
  all[_place] = all.back();
  all[_place]->_place = _place;
  all.pop_back();
}

Material* Renderer::SharedMaterial(int slot) const {
  if (Materials.empty() || slot < 0) return nullptr;
  return Materials[std::min(size_t(slot), Materials.size() - 1)].Get();
}

void Renderer::SetSharedMaterial(Material* material, int slot) {
  // Slots skipped by growing stay empty and no longer fall back to the last material.
  if (slot >= int(Materials.size())) Materials.resize(size_t(slot) + 1);
  Materials.at(size_t(slot)) = material;
}

Material* Renderer::OwnMaterial(int slot) {
  Material* shared = SharedMaterial(slot);
  if (!shared || std::any_of(_own.begin(), _own.end(), [&](const auto& own) { return own.get() == shared; }))
    return shared;
  // Copies that have since been replaced in Materials are let go here, before a new one is made.
  std::erase_if(_own, [&](const auto& own) {
    return std::find(Materials.begin(), Materials.end(), own.get()) == Materials.end();
  });
  Material* copy = _own.emplace_back(shared->Clone()).get();
  // A slot past the end changes the last material, the one it is shown with.
  Materials[std::min(size_t(slot), Materials.size() - 1)] = copy;
  return copy;
}

std::vector<Material*> Renderer::OwnMaterials() {
  std::vector<Material*> materials;
  for (size_t slot = 0; slot < Materials.size(); ++slot) materials.push_back(OwnMaterial(int(slot)));
  return materials;
}

const PropertyBlock& Renderer::Block(int slot) const {
  static const PropertyBlock none;
  return size_t(slot + 1) < _blocks.size() ? _blocks[size_t(slot + 1)] : none;
}

void Renderer::SetBlock(const PropertyBlock& block, int slot) {
  // Place 0 is the whole renderer's block, so slot 2 is kept at place 3.
  size_t place = size_t(std::max(slot, -1) + 1);
  if (place >= _blocks.size()) _blocks.resize(place + 1);
  _blocks[place] = block;
}

Bounds Renderer::WorldBounds() const { return LocalBounds().Placed(Self()->World()); }

void Renderer::Describe(Type<Renderer>& type) {
  type.Field("Materials", &Renderer::Materials);
  type.Field("CastShadows", &Renderer::CastShadows);
  type.Field("ReceiveShadows", &Renderer::ReceiveShadows);
  type.Operation("SetSharedMaterial", &Renderer::SetSharedMaterial);
}

}  // namespace engine
