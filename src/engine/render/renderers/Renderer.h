#pragma once

#include "engine/render/resources/Material.h"
#include "engine/scene/Component.h"

namespace engine {

class DrawList;

enum class ShadowMode { Off, On, TwoSided, ShadowsOnly };
constexpr auto EnumNames(ShadowMode) {
  return std::to_array<EnumName>({{"Off", 0}, {"On", 1}, {"TwoSided", 2}, {"ShadowsOnly", 3}});
}

// What all components share that show something in the world. One material for each part of the shape ("slot").
//
// Three ways to change a look: a change of a shared material shows on everything that has it; OwnMaterial gives this
// renderer a copy of its own; SetBlock overrides single values without a copy, so that equal things are still drawn
// together.
class Renderer : public Component {
 public:
  std::vector<Ref<Material>> Materials;  // shared, by slot; the last one serves all slots that follow
  ShadowMode CastShadows = ShadowMode::On;
  bool ReceiveShadows = true;

  Material* SharedMaterial(int slot = 0) const;
  void SetSharedMaterial(Material* material, int slot = 0);
  // This renderer's own copy, made when it is first asked for; from then on it is the one in Materials.
  Material* OwnMaterial(int slot = 0);
  std::vector<Material*> OwnMaterials();

  // Values that win over the materials': a slot's over the whole renderer's (slot -1). Read, change, set back.
  const PropertyBlock& Block(int slot = -1) const;
  void SetBlock(const PropertyBlock& block, int slot = -1);

  virtual Bounds LocalBounds() const = 0;
  virtual Bounds WorldBounds() const;

  static const std::vector<Renderer*>& All();  // the enabled ones
  static void Describe(Type<Renderer>& type);

 protected:
  friend class DrawList;
  virtual void Collect(DrawList& list) = 0;  // puts what is to be drawn into the list
  void OnEnable() override;
  void OnDisable() override;

 private:
  std::vector<std::unique_ptr<Material>> _own;
  std::vector<PropertyBlock> _blocks;  // of the renderer, then of each slot
  size_t _place = 0;                   // in All()
};

}  // namespace engine
