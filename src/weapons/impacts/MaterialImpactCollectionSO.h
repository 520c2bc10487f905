#pragma once

#include "Common.h"

class MaterialImpact;
namespace engine {
class PhysicsMaterial;
}

// What a hit looks and sounds like on each kind of surface. The first entry serves all surfaces that have none.
class MaterialImpactCollectionSO : public DataAsset {
 public:
  struct ImpactData {
    Ref<engine::PhysicsMaterial> MaterialRef;
    Ref<MaterialImpact> EffectAsset;     // a template
    std::vector<Ref<AudioClip>> Sounds;  // in turn; may be empty

    AudioClip* GetNext();  // null when there are none

    static void Describe(Type<ImpactData>& type);

   private:
    size_t _lastPlayedSound = 0;
  };
  std::vector<ImpactData> Impacts;

  int GetIndexByMaterial(const engine::PhysicsMaterial* material) const;
  ImpactData* GetImpact(const engine::PhysicsMaterial* material);  // null when the list is empty
  MaterialImpact* GetImpactAsset(const engine::PhysicsMaterial* material);

  static void Describe(Type<MaterialImpactCollectionSO>& type);
};
