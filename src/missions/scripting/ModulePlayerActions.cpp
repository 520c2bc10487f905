/*
 * Passes orders from a module's events on to the level's player, who is looked up anew for each
 * call. RunToNextModule asks the ModulesController above it which module follows, then goes
 * through the virtual RunTo, so an override of that changes both.
 */
#include "missions/scripting/ModulePlayerActions.h"

#include "characters/covers/WayPoint.h"
#include "missions/level/SingleLevelManager.h"
#include "player/character/PlayerHumanoid.h"
#include "world/modules/ModulesController.h"

using namespace Brakkel::LevelGenerator;

// The callers use the result unchecked: they need a level that has its player.
static PlayerHumanoid* Player() { return Ref(SingleLevelManager::Instance())->GetPlayer<PlayerHumanoid>(); }

void ModulePlayerActions::Describe(Type<ModulePlayerActions>& type) {
  type.Operation("RunTo", &ModulePlayerActions::RunTo);
  type.Operation("WalkTo", &ModulePlayerActions::WalkTo);
  type.Operation("WalkToWithCombat", &ModulePlayerActions::WalkToWithCombat);
  type.Operation("CrouchTo", &ModulePlayerActions::CrouchTo);
  type.Operation("RunToNextModule", &ModulePlayerActions::RunToNextModule);
}

void ModulePlayerActions::RunTo(WayPoint* point) { Player()->RunTo(point); }
void ModulePlayerActions::WalkTo(WayPoint* point) { Player()->WalkTo(point); }
void ModulePlayerActions::WalkToWithCombat(WayPoint* point) { Player()->WalkToWithCombat(point); }
void ModulePlayerActions::CrouchTo(WayPoint* point) { Player()->CrouchTo(point); }

void ModulePlayerActions::RunToNextModule() {
  auto* chain = Self()->GetInParents<ModulesController>(true);
  // Without a chain the test stops before the call, and next is used only if TryGetNextModule says
  // that it found one.
  if (Module* next = nullptr; chain && chain->TryGetNextModule(Get<Module>(), next)) RunTo(next->EnterPoint.Get());
}
