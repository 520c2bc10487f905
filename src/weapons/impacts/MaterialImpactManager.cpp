/*
 * Answers a hit with a pooled effect and a sound, both chosen by the struck material. OnCreate
 * makes one pool for each entry of the collection, and InstantiateImpact uses the same index for
 * the pool and the entry, so the two lists must stay in step.
 */
#include "weapons/impacts/MaterialImpactManager.h"

#include "engine/audio/AudioSource.h"
#include "engine/physics/Physics.h"

Ref<MaterialImpactManager> MaterialImpactManager::Instance;

void MaterialImpactManager::OnCreate() {
  // Each pool is held by pointer, so its address stays valid for the impacts that keep it while
  // the vector grows.
  for (size_t i = 0; ImpactsCollection && i < ImpactsCollection->Impacts.size(); ++i)
    _pools.push_back(std::make_unique<ObjectPool<MaterialImpact>>(
        ObjectPool<MaterialImpact>::Calls{.Create = [this, i] { return CreateImpact(i); },
                                          .Return = [](MaterialImpact& impact) { impact.Self()->SetActive(false); }}));
  Instance = this;
}

MaterialImpact* MaterialImpactManager::CreateImpact(size_t index) {
  MaterialImpact* impact = Object::Instantiate(ImpactsCollection->Impacts[index].EffectAsset.Get());
  if (!impact) return nullptr;
  impact->Self()->Name = format("Impact{}_Pooled", index);
  // Stays off until InstantiateImpact has put it in its place.
  impact->Self()->SetActive(false);
  impact->Pool = _pools[index].get();
  return impact;
}

void MaterialImpactManager::InstantiateImpact(const engine::RayHit& hit, bool decalEnabled) {
  // Without a collection there are no pools, so this check also guards the uses of
  // ImpactsCollection below.
  if (!hit.Collider || _pools.empty() || IgnoredLayers.Has(hit.Self()->Layer)) return;
  size_t index = size_t(ImpactsCollection->GetIndexByMaterial(hit.Material()));
  if (MaterialImpact* impact = _pools[index]->Get()) {
    Object* effect = impact->Self();
    // Faces along the surface's normal, with a random roll about it so that repeated hits don't
    // look alike.
    effect->SetPose(hit.Point, Quat::Look(hit.Normal) * Quat::Euler(0, 0, float(Random::Range(0, 360))));
    effect->SetActive(true);  // its dust rises at once, so that it must stand there already
    impact->PlaceDecal(decalEnabled, hit.Collider.Get());
  }
  // Outside the block above, so a hit sounds even when the pool has no effect to give.
  AudioClip* sound = ImpactsCollection->Impacts[index].GetNext();
  if (sound && ImpactAudioSource) ImpactAudioSource->PlayOneShot(sound);
}

void MaterialImpactManager::Describe(Type<MaterialImpactManager>& type) {
  type.Field("ImpactsCollection", &MaterialImpactManager::ImpactsCollection);
  type.Field("ImpactAudioSource", &MaterialImpactManager::ImpactAudioSource);
  type.Field("IgnoredLayers", &MaterialImpactManager::IgnoredLayers);
}
