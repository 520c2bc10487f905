/*
 * Gets a level going in a coroutine that waits for the modules, if there are some, and for a
 * delay. With AutoStart it then starts the current LevelManager and moves the player; otherwise
 * StartLevel is left to a caller.
 */
#include "missions/level/LevelInitializer.h"

#include "characters/covers/WayPoint.h"
#include "characters/humanoid/Humanoid.h"
#include "missions/level/LevelManager.h"
#include "world/modules/ModulesController.h"

void LevelInitializer::Describe(Type<LevelInitializer>& type) {
  type.Field("AutoStart", &LevelInitializer::AutoStart);
  type.Field("StartDelay", &LevelInitializer::StartDelay);
  type.Field("UseTeleport", &LevelInitializer::UseTeleport);
  type.Field("StartWayPoint", &LevelInitializer::StartWayPoint);
  type.Field("Modules", &LevelInitializer::Modules);
  type.Field("StartEvent", &LevelInitializer::StartEvent);
  type.Operation("StartLevel", static_cast<void (LevelInitializer::*)(WayPoint*)>(&LevelInitializer::StartLevel));
}

void LevelInitializer::OnStart() { StartRoutine(StartIE()); }

Routine LevelInitializer::StartIE() {
  co_await NextFrame();
  if (Modules) {
    // Subscribed before IsReady is asked, so modules are noticed whether they finished earlier or
    // finish later.
    Modules->ReadyEvent.Add(this, &LevelInitializer::OnModulesReady);
    Modules->AllModulesCompletedEvent.Add(this, [] { Log::Info("All modules completed"); });
    if (Modules->IsReady()) OnModulesReady();
  } else {
    _levelReady = true;
  }
  // The delay and the modules' work overlap: with a delay of 1 and modules that need 3 more
  // seconds, the level starts after about 3, not 4.
  co_await Seconds(StartDelay);
  co_await Until([this] { return _levelReady; });
  // The start point is read this late because OnModulesReady may have replaced it.
  if (AutoStart) StartLevel(StartWayPoint.Get());
}

void LevelInitializer::OnModulesReady() {
  _levelReady = true;
  if (auto* first = Modules->FirstModule()) StartWayPoint = first->EnterPoint;
}

void LevelInitializer::StartLevel(WayPoint* startPoint, bool isTeleport) {
  LevelManager::Current->StartLevel();
  if (startPoint) {
    Humanoid* player = LevelManager::Current->GetPlayer<Humanoid>();
    if (isTeleport) player->GoTeleport(startPoint);
    else player->GoTo(startPoint);
  }
  StartEvent.Raise();
}
