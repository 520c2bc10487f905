#pragma once

#include "weapons/impacts/MaterialImpact.h"
#include "weapons/impacts/MaterialImpactCollectionSO.h"

namespace engine {
struct RayHit;
}

// Shows and sounds hits by what they struck. A level has one.
class MaterialImpactManager : public Component {
 public:
  static Ref<MaterialImpactManager> Instance;  // of the loaded scene; none where shots leave nothing

  Ref<MaterialImpactCollectionSO> ImpactsCollection;
  Ref<AudioSource> ImpactAudioSource;
  LayerMask IgnoredLayers;  // surfaces on which hits leave nothing

  // decalEnabled: may leave a bullet hole.
  void InstantiateImpact(const engine::RayHit& hit, bool decalEnabled);

  static void Describe(Type<MaterialImpactManager>& type);

 protected:
  void OnCreate() override;

 private:
  MaterialImpact* CreateImpact(size_t index);

  std::vector<std::unique_ptr<ObjectPool<MaterialImpact>>> _pools;  // one for each entry of the collection
};
