#pragma once

#include "world/modules/Module.h"

namespace Brakkel::LevelGenerator {

// Templates of modules that may stand in for one another. The first speaks for all.
class ModuleVariationSO : public DataAsset {
 public:
  std::vector<Ref<Module>> Prefabs;

  bool PrefabsExists() const { return !Prefabs.empty(); }
  Module* GetFirst() const;     // null when there is none,
  Module* GetRandom() const;    // here too
  ModuleTurns GetTurn() const;  // Straight then

  static void Describe(Type<ModuleVariationSO>& type);
};

// What a ModulesGenerator chooses from.
class ModulesSetSO : public DataAsset {
 public:
  std::vector<Ref<ModuleVariationSO>> Items;

  static void Describe(Type<ModulesSetSO>& type);
};

}  // namespace Brakkel::LevelGenerator
