/*
 * Raises WonEvent once, when a stop is completed and none after it holds a ConditionsController.
 */
#include "missions/level/LastFight.h"

#include "missions/conditions/ConditionsController.h"
#include "world/modules/ModulesController.h"

using Brakkel::LevelGenerator::Module;
using Brakkel::LevelGenerator::ModulesController;

void LastFight::OnCreate() { Get<ModulesController>()->ModuleCompleted.Add(this, &LastFight::OnStopCompleted); }

// All enemies are in waves.
void LastFight::OnStopCompleted(Module* stop) {
  while ((stop = stop->NextModule()))
    if (stop->Self()->GetInChildren<ConditionsController>(true)) return;
  // Marked before raising, so neither a later stop nor a listener can raise it again.
  if (!std::exchange(_isWon, true)) WonEvent.Raise();
}

void LastFight::Describe(Type<LastFight>& type) { type.Field("WonEvent", &LastFight::WonEvent); }
