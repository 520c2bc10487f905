/*
 * Gives the generator a variation's templates and its turn, with null or Straight where there is
 * nothing to give.
 */
#include "world/modules/ModulesSetSO.h"

namespace Brakkel::LevelGenerator {

void ModuleVariationSO::Describe(Type<ModuleVariationSO>& type) {
  type.Base<DataAsset>();
  type.Field("Prefabs", &ModuleVariationSO::Prefabs);
}

Module* ModuleVariationSO::GetFirst() const { return PrefabsExists() ? Prefabs.front().Get() : nullptr; }

Module* ModuleVariationSO::GetRandom() const {
  return PrefabsExists() ? Prefabs[size_t(Random::Range(0, int(Prefabs.size())))].Get() : nullptr;
}

// The turn is read from the first template alone, so the templates of a variation need the same
// Turn.
ModuleTurns ModuleVariationSO::GetTurn() const { return GetFirst() ? GetFirst()->Turn : ModuleTurns::Straight; }

void ModulesSetSO::Describe(Type<ModulesSetSO>& type) {
  type.Base<DataAsset>();
  type.Field("Items", &ModulesSetSO::Items);
}

}  // namespace Brakkel::LevelGenerator
