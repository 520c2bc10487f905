#pragma once

#include "world/modules/ModulesController.h"
#include "world/modules/ModulesSetSO.h"

namespace Brakkel::LevelGenerator {

// Puts a chain together from modules drawn by chance, and joins each to the one before it. What can't be done is logged
// and gives null.
class ModulesGenerator : public Component {
 public:
  Ref<ModulesController> Controller;
  Ref<ModulesSetSO> ModulesSet;

  // Each appends one, and registers it when the chain is playing.
  Module* GenerateNext();
  Module* GenerateNextNoRepeatLast();  // another than the last one
  Module* GenerateNextNoRepeat();      // one that isn't in the chain
  void RemoveLast();
  void Clear();

  // For authors, while the chain is not playing: its object has never been switched on.
  Module* Replace(Module* module);  // by another that keeps the direction of those behind it
  Module* Replace(Module* module, const Module* prefab, ModuleVariationSO* variation);
  Module* ReplaceVariant(Module* module);  // by another of its own variation

  // Places the registered modules connector on connector and slides their links. Throws when one lacks a part.
  void RebuildChain();

  static void Describe(Type<ModulesGenerator>& type);

 private:
  using Rule = std::function<bool(const Module& prefab)>;

  bool CanGenerate() const { return Controller && ModulesSet && !ModulesSet->Items.empty(); }
  bool CanReplace(const Module* module) const;
  bool TrySelectNextModule(const Rule& rule, Module*& prefab, ModuleVariationSO*& variation) const;
  Module* Generate(const Rule& rule, std::string_view notFound);
  Module* Make(const Module* prefab, ModuleVariationSO* variation);

  int _maxTurn = 1;  // authored: how many more turns to one side than to the other the chain may have
};

}  // namespace Brakkel::LevelGenerator
