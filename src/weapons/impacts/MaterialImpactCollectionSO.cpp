/*
 * Finds the effect and the sound for a struck material by searching the entries in order, so the
 * first match wins. Without a match the lookups fall back to the first entry.
 */
#include "weapons/impacts/MaterialImpactCollectionSO.h"

#include "engine/audio/AudioClip.h"
#include "engine/physics/Collider.h"
#include "weapons/impacts/MaterialImpact.h"

AudioClip* MaterialImpactCollectionSO::ImpactData::GetNext() {
  if (Sounds.empty()) return nullptr;
  // Steps before it reads: three sounds play as 1, 2, 0, and a single one repeats. The empty list
  // has to be ruled out above, or this would divide by zero.
  _lastPlayedSound = (_lastPlayedSound + 1) % Sounds.size();
  return Sounds[_lastPlayedSound].Get();
}

int MaterialImpactCollectionSO::GetIndexByMaterial(const engine::PhysicsMaterial* material) const {
  for (size_t i = 0; material && i < Impacts.size(); ++i)
    if (Impacts[i].MaterialRef == material) return int(i);
  // Also the answer for a null material and for an empty list, so callers must check that there
  // are entries before they use it.
  return 0;
}

MaterialImpactCollectionSO::ImpactData* MaterialImpactCollectionSO::GetImpact(const engine::PhysicsMaterial* material) {
  for (ImpactData& impact : Impacts)
    if (impact.MaterialRef == material) return &impact;
  return Impacts.empty() ? nullptr : &Impacts[0];
}

MaterialImpact* MaterialImpactCollectionSO::GetImpactAsset(const engine::PhysicsMaterial* material) {
  ImpactData* impact = GetImpact(material);
  return impact ? impact->EffectAsset.Get() : nullptr;
}

void MaterialImpactCollectionSO::ImpactData::Describe(Type<ImpactData>& type) {
  type.Field("MaterialRef", &ImpactData::MaterialRef);
  type.Field("EffectAsset", &ImpactData::EffectAsset);
  type.Field("Sounds", &ImpactData::Sounds);
}

void MaterialImpactCollectionSO::Describe(Type<MaterialImpactCollectionSO>& type) {
  type.Field("Impacts", &MaterialImpactCollectionSO::Impacts);
}
