/*
 * Draws module templates at random within a turn limit, copies them under the controller and lines
 * the copies up. The Generate functions differ in the rule that a candidate must meet; they share
 * the path from selection through Make and registration to RebuildChain. Before play the
 * controller's child objects are the chain, so their order counts and removal is immediate; during
 * play the controller's list leads. Replacing is for the time before play.
 */
#include "world/modules/ModulesGenerator.h"

#include <stdexcept>

#include "characters/covers/WayPoint.h"
#include "engine/navigation/NavSurface.h"

namespace Brakkel::LevelGenerator {

namespace {

// A module is known by the name of the template that it is a copy of.
bool IsSame(const Module& prefab, const Module* module) {
  if (!module) return false;
  constexpr std::string_view mark = "(Clone)";
  std::string name = module->Self()->Name;
  // A copy of a copy carries the mark more than once. "Hall (Clone)(Clone)" becomes "Hall " here,
  // and the next line trims it to "Hall".
  for (size_t at; (at = name.find(mark)) != name.npos;) name.erase(at, mark.size());
  name.erase(name.find_last_not_of(" \t") + 1).erase(0, name.find_first_not_of(" \t"));
  return name == prefab.Self()->Name;
}

template <class T>
T& Needed(const Module& module, const Ref<T>& part, std::string_view name) {
  if (!part) throw std::logic_error(format("Module {} has no {}", module.Self()->Name, name));
  return *part;
}

void Snap(Module& module, const Module& prev) {
  const Object& exit = Needed(prev, prev.ExitConnector, "ExitConnector");
  const Object& enter = Needed(module, module.EnterConnector, "EnterConnector");
  // At the origin and unturned, the connector's world pose is its pose within the module, which is
  // what the two lines below need. With the exit at z 10, the entry connector at z -5 and no
  // rotation, the module lands at z 15.
  module.Self()->SetPose({}, {});
  Quat rotation = exit.Rotation() * enter.Rotation().Inverse();
  module.Self()->SetPose(exit.Position() - rotation * enter.Position(), rotation);
}

// Slides the link out of one module across the way, until it ends in line with the next one's entry point.
void AdaptNavigation(const Module& from, const Module& to) {
  // Both parts are looked up before the switch is tested, so a missing one throws even when the
  // link is to stay where it is.
  const engine::NavLink& link = Needed(from, from.ExitLink, "ExitLink");
  Vec3 point = Needed(to, to.EnterPoint, "EnterPoint").Self()->Position();
  if (!from.AdaptiveExitLink) return;
  Object& slider = *link.Self();
  // Starts from the same place at each rebuild; otherwise the shifts would build on one another.
  slider.SetLocal({{}, {}, slider.LocalScale()});
  // This connector and the exit's are used without Needed, because Snap has just checked them for
  // the same pair.
  Vec3 gate = to.EnterConnector->Position();
  // Takes the entry point back into the plane of the gate. For a gate at (0, 0, 20) looking along
  // z and a point at (3, 0, 24), this is (3, 0, 20). A link end at (0, 0, 21) then shifts by (3,
  // 0, 0): the part along the way is dropped.
  Vec3 wanted = gate + engine::ProjectOnPlane(point - gate, to.EnterConnector->Forward());
  Vec3 shift = engine::ProjectOnPlane(wanted - slider.ToWorld(link.End), from.ExitConnector->Forward());
  Vec3 local = slider.Parent()->ToLocal(slider.Position() + shift);
  // The zero keeps the link at its parent's height, whatever the height of the entry point.
  slider.SetLocalPosition({local.x, 0, local.z});
}

}  // namespace

void ModulesGenerator::Describe(Type<ModulesGenerator>& type) {
  type.Field("Controller", &ModulesGenerator::Controller);
  type.Field("ModulesSet", &ModulesGenerator::ModulesSet);
  type.Field("_maxTurn", &ModulesGenerator::_maxTurn);
  type.Operation("GenerateNext", &ModulesGenerator::GenerateNext);
  type.Operation("GenerateNextNoRepeatLast", &ModulesGenerator::GenerateNextNoRepeatLast);
  type.Operation("GenerateNextNoRepeat", &ModulesGenerator::GenerateNextNoRepeat);
  type.Operation("RemoveLast", &ModulesGenerator::RemoveLast);
  type.Operation("Clear", &ModulesGenerator::Clear);
  type.Operation("Replace", static_cast<Module* (ModulesGenerator::*)(Module*)>(&ModulesGenerator::Replace));
  type.Operation("ReplaceVariant", &ModulesGenerator::ReplaceVariant);
  type.Operation("RebuildChain", &ModulesGenerator::RebuildChain);
}

// --- choosing --------------------------------------------------------------------------------------------------------
bool ModulesGenerator::TrySelectNextModule(const Rule& rule, Module*& prefab, ModuleVariationSO*& variation) const {
  // Summed over the child objects, since before play the modules needn't be registered and the
  // controller's running sum would miss them.
  int turns = Controller->CalculateTurnAccumulator();
  std::vector<ModuleVariationSO*> candidates;
  for (const Ref<ModuleVariationSO>& item : ModulesSet->Items) {
    if (!item) continue;
    if (!item->GetFirst()) {
      Log::Error(format("{} is empty", item->Name()), this);
      continue;
    }
    ModuleTurns turn = item->GetTurn();
    // With _maxTurn 1, a sum of 1 rules out Right, -1 rules out Left, and 0 allows both. Straight
    // is allowed at each sum.
    bool allowed = turn == ModuleTurns::Straight || (turn == ModuleTurns::Left ? turns > -_maxTurn : turns < _maxTurn);
    if (allowed && rule(*item->GetFirst())) candidates.push_back(item.Get());
  }
  if (candidates.empty()) {
    Log::Error("Candidate not found", this);
    return false;
  }
  variation = candidates[size_t(Random::Range(0, int(candidates.size())))];
  prefab = variation->GetRandom();
  // The drawn entry may itself be an empty reference, which counts as not found.
  return prefab;
}

Module* ModulesGenerator::Make(const Module* prefab, ModuleVariationSO* variation) {
  Module* module = Object::Instantiate(prefab, Controller->Self());
  module->SetSourceVariation(variation);
  return module;
}

// --- appending and removing ------------------------------------------------------------------------------------------
Module* ModulesGenerator::Generate(const Rule& rule, std::string_view notFound) {
  if (!CanGenerate()) return nullptr;
  Module* prefab = nullptr;
  ModuleVariationSO* variation = nullptr;
  if (!TrySelectNextModule(rule, prefab, variation)) {
    Log::Error(notFound, this);
    return nullptr;
  }
  Module* module = Make(prefab, variation);
  // Before play the copy stays a mere child; OnCreate registers it later with the others.
  if (Controller->IsPlaying()) Controller->Register(module);
  RebuildChain();
  return module;
}

Module* ModulesGenerator::GenerateNext() {
  return Generate([](const Module&) { return true; }, "Next module not found");
}

Module* ModulesGenerator::GenerateNextNoRepeatLast() {
  // On an empty chain there is no last module, IsSame is false and the rule lets each template
  // through.
  return Generate([this](const Module& prefab) { return !IsSame(prefab, Controller->LastModule()); },
                  "Next module not found (NoRepeatLast)");
}

Module* ModulesGenerator::GenerateNextNoRepeat() {
  auto isNew = [this](const Module& prefab) {
    return std::ranges::none_of(Controller->Modules(), [&](auto module) { return IsSame(prefab, module.Get()); });
  };
  return Generate(isNew, "Next module not found (NoRepeat)");
}

void ModulesGenerator::RemoveLast() {
  if (!Controller) return;
  if (Controller->IsPlaying()) Controller->RemoveLast();
  else if (auto modules = Controller->InitialModules(); !modules.empty()) Object::DestroyNow(modules.back()->Self());
  RebuildChain();
}

void ModulesGenerator::Clear() {
  if (!Controller) return;
  // Works on its own list from back to front, so unregistering doesn't disturb the loop.
  // Unregister ignores modules that were never registered.
  for (auto modules = Controller->InitialModules(); !modules.empty(); modules.pop_back()) {
    Object* object = modules.back()->Self();
    Controller->Unregister(modules.back());
    if (!Controller->IsPlaying()) {
      Object::DestroyNow(object);
    } else {  // one of its own events may have led here
      // Switched off at once, because Destroy, unlike DestroyNow, leaves the object in place for
      // the moment.
      object->SetActive(false);
      Object::Destroy(object);
    }
  }
}

// --- replacing -------------------------------------------------------------------------------------------------------
bool ModulesGenerator::CanReplace(const Module* module) const {
  if (Controller && Controller->IsPlaying()) {
    Log::Error("Replace only in edit mode", this);
    return false;
  }
  return module && Controller && module->Self()->Parent() == Controller->Self();
}

Module* ModulesGenerator::Replace(Module* module, const Module* prefab, ModuleVariationSO* variation) {
  if (!CanReplace(module) || !prefab) return nullptr;
  Module* made = Make(prefab, variation);
  // The order of the children is the order of the chain, so the new module must take over the old
  // one's place before that is destroyed.
  made->Self()->SetSiblingIndex(module->Self()->SiblingIndex());
  Object::DestroyNow(module->Self());
  RebuildChain();
  return made;
}

Module* ModulesGenerator::Replace(Module* module) {
  if (!CanReplace(module) || !CanGenerate()) return nullptr;
  // Nothing follows the last child, so its replacement may turn another way; elsewhere a different
  // turn would swing round the modules behind it.
  bool isLast = module->Self() == Controller->Self()->Children().back();
  auto fits = [=](const Module& prefab) { return (isLast || prefab.Turn == module->Turn) && !IsSame(prefab, module); };
  Module* prefab = nullptr;
  ModuleVariationSO* variation = nullptr;
  if (TrySelectNextModule(fits, prefab, variation)) return Replace(module, prefab, variation);
  Log::Error("Replace prefab not found", this);
  return nullptr;
}

Module* ModulesGenerator::ReplaceVariant(Module* module) {
  if (!CanReplace(module) || !module->SourceVariation()) return nullptr;
  std::vector<Module*> others;
  for (const Ref<Module>& prefab : module->SourceVariation()->Prefabs)
    if (prefab && !IsSame(*prefab, module)) others.push_back(prefab.Get());
  if (others.empty()) return nullptr;
  // Passing the variation on lets the new module be exchanged for another variant later.
  return Replace(module, others[size_t(Random::Range(0, int(others.size())))], module->SourceVariation());
}

// --- placing ---------------------------------------------------------------------------------------------------------
void ModulesGenerator::RebuildChain() {
  if (!Controller) return;
  const std::vector<Ref<Module>>& modules = Controller->Modules();
  // Runs from front to back, as each module is placed by the final pose of the exit before it. The
  // first one, or one behind an empty entry, is put at the controller's position, unturned.
  for (size_t i = 0; i < modules.size(); ++i) {
    if (!modules[i]) {
      Log::Error(format("Module in null index of {}", i), this);
    } else if (i == 0 || !modules[i - 1]) {
      modules[i]->Self()->SetPose(Controller->Self()->Position(), {});
    } else {
      Snap(*modules[i], *modules[i - 1]);
      AdaptNavigation(*modules[i - 1], *modules[i]);
    }
  }
}

}  // namespace Brakkel::LevelGenerator
