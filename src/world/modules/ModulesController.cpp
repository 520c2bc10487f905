/*
 * Keeps the ordered list of modules, their links to each other and the running sum of their turns
 * in step. OnCreate fills the list from the child objects, and OnStart then announces the route
 * and starts its first module. From there the modules' own events drive it: an entry makes the
 * module two places back obsolete, and a completion is passed to both neighbours and may finish
 * the whole route.
 */
#include "world/modules/ModulesController.h"

namespace Brakkel::LevelGenerator {

// Right gives 1, Left gives -1 and Straight 0.
static int TurnOf(const Module& module) {
  return (module.Turn == ModuleTurns::Right) - (module.Turn == ModuleTurns::Left);
}

void ModulesController::Describe(Type<ModulesController>& type) {
  type.Field("LastPlayableModuleIndex", &ModulesController::LastPlayableModuleIndex);
  type.Field("ReadyEvent", &ModulesController::ReadyEvent);
  type.Field("ModuleCompleted", &ModulesController::ModuleCompleted);
  type.Field("ModuleBecameObsolete", &ModulesController::ModuleBecameObsolete);
  type.Field("AllModulesCompletedEvent", &ModulesController::AllModulesCompletedEvent);
  type.Operation("SetLastPlayableModuleIndex", &ModulesController::SetLastPlayableModuleIndex);
  type.Operation("Register", &ModulesController::Register);
  type.Operation("Unregister", &ModulesController::Unregister);
  type.Operation("RemoveFirst", &ModulesController::RemoveFirst);
  type.Operation("RemoveLast", &ModulesController::RemoveLast);
}

void ModulesController::OnCreate() {
  _isPlaying = true;
  while (LastModule()) Unregister(LastModule());  // whatever was registered while it was edited
  // The loop above also stops at an empty reference in last place, so what still stands before it
  // is dropped here.
  _modules.clear();
  _turnAccumulator = 0;
  for (Module* module : InitialModules()) Register(module);
}

void ModulesController::OnStart() {
  _isReady = true;
  ReadyEvent.Raise();
  if (Module* first = FirstModule()) first->OnPrevComplete(nullptr);
}

// --- the chain -------------------------------------------------------------------------------------------------------
std::vector<Module*> ModulesController::InitialModules() const {
  std::vector<Module*> modules;
  for (Object* child : Self()->Children())
    if (Module* module = child->Get<Module>(); module && !child->Doomed()) modules.push_back(module);
  return modules;
}

int ModulesController::CalculateTurnAccumulator() const {
  int sum = 0;
  for (Module* module : InitialModules()) sum += TurnOf(*module);
  return sum;
}

Module* ModulesController::At(int index) const {
  return index >= 0 && index < int(_modules.size()) ? _modules[size_t(index)].Get() : nullptr;
}

int ModulesController::IndexOf(const Module* module) const {
  auto at = std::find(_modules.begin(), _modules.end(), module);
  return module && at != _modules.end() ? int(at - _modules.begin()) : -1;
}

int ModulesController::LastPlayableIndex() const {
  int last = int(_modules.size()) - 1;
  // Of five modules, a setting of 2 gives 2, while 9 and -1 both give 4. An empty chain gives -1,
  // which At turns into null.
  return LastPlayableModuleIndex >= 0 ? std::min(LastPlayableModuleIndex, last) : last;
}

bool ModulesController::TryGetNextModule(const Module* current, Module*& next) const {
  int index = IndexOf(current);
  next = index >= 0 && index < LastPlayableIndex() ? At(index + 1) : nullptr;
  return next;
}

void ModulesController::Register(Module* module) {
  if (!module || IndexOf(module) >= 0) return;
  // Read before the module is appended; afterwards it would be the last one itself, and linking it
  // to itself throws.
  Module* prev = LastModule();
  module->Init();
  _modules.push_back(module);
  if (prev) {
    prev->LinkNextModule(module);
    module->LinkPrevModule(prev);
  }
  module->CompletedEvent.Add(this, &ModulesController::OnModuleCompleted);
  module->EnterEvent.Add(this, &ModulesController::OnModuleEntered);
  module->OnRegistered();
  _turnAccumulator += TurnOf(*module);
}

void ModulesController::Unregister(Module* module) {
  if (IndexOf(module) < 0) return;
  std::erase(_modules, module);
  module->CompletedEvent.Remove(this, &ModulesController::OnModuleCompleted);
  module->EnterEvent.Remove(this, &ModulesController::OnModuleEntered);
  // Its links are still in place here, so listeners can ask for its neighbours although it has
  // left the list.
  module->OnUnRegistered();
  Module *prev = module->PrevModule(), *next = module->NextModule();
  if (prev) prev->LinkNextModule(next);
  if (next) next->LinkPrevModule(prev);
  module->LinkPrevModule(nullptr);
  module->LinkNextModule(nullptr);
  _turnAccumulator -= TurnOf(*module);
}

void ModulesController::Remove(Module* module) {
  if (!module) return;
  Unregister(module);
  Object::Destroy(module->Self());
}

// --- the way along it ------------------------------------------------------------------------------------------------
void ModulesController::OnModuleEntered(Module* module) {
  int index = IndexOf(module);
  // Entering index 4 makes 2 obsolete. Entering 0 or 1 asks for a negative index and gets null,
  // and so does scenery behind the last playable module.
  Ref<Module> obsolete = index <= LastPlayableIndex() ? At(index - 2) : nullptr;
  if (!obsolete) return;
  obsolete->OnObsolete();
  ModuleBecameObsolete.Raise(obsolete.Get());
}

void ModulesController::OnModuleCompleted(Module* module) {
  ModuleCompleted.Raise(module);
  if (Module* next = module->NextModule()) next->OnPrevComplete(module);
  if (Module* prev = module->PrevModule()) prev->OnNextComplete(module);
  // Checked after the listeners have run: when no last index is set and one of them appends a
  // module, the end moves on and the route isn't complete yet. Earlier modules aren't asked
  // whether they are complete.
  if (IsLastPlayableModule(module) && !std::exchange(_isAllCompleted, true)) AllModulesCompletedEvent.Raise();
}

}  // namespace Brakkel::LevelGenerator
