/*
 * Ties one level segment to its neighbours and passes on what happens to it as events. Init hooks
 * it to its EnterPoint; from then on an arrival there is reported to the module before it and then
 * to its own listeners, while CallComplete reports the end of its task.
 */
#include "world/modules/Module.h"

#include <stdexcept>

#include "characters/covers/WayPoint.h"
#include "world/modules/ModulesSetSO.h"

namespace Brakkel::LevelGenerator {

void Module::Describe(Type<Module>& type) {
  type.Field("Turn", &Module::Turn);
  type.Field("EnterConnector", &Module::EnterConnector);
  type.Field("ExitConnector", &Module::ExitConnector);
  type.Field("AdaptiveExitLink", &Module::AdaptiveExitLink);
  type.Field("ExitLink", &Module::ExitLink);
  type.Field("EnterPoint", &Module::EnterPoint);
  type.Field("EnterEvent", &Module::EnterEvent);
  type.Field("LeftEvent", &Module::LeftEvent);
  type.Field("InitedEvent", &Module::InitedEvent);
  type.Field("RegisteredEvent", &Module::RegisteredEvent);
  type.Field("UnRegistredEvent", &Module::UnRegistredEvent);
  type.Field("PrevCompleted", &Module::PrevCompleted);
  type.Field("NextCompleted", &Module::NextCompleted);
  type.Field("CompletedEvent", &Module::CompletedEvent);
  type.Field("ObsoleteEvent", &Module::ObsoleteEvent);
  type.Operation("CallComplete", &Module::CallComplete);
}

void Module::Init() {
  if (_isInited) return;
  EnterPoint->EnterEvent.Add(this, &Module::OnEnter);
  _isInited = true;
  InitedEvent.Raise();
}

void Module::SetSourceVariation(ModuleVariationSO* variation) { _sourceVariation = variation; }

Module* Module::Other(Module* neighbour) const {
  // Null passes, since clearing a link goes through here too.
  if (neighbour == this) throw std::logic_error("Cannot link to itself");
  return neighbour;
}

void Module::OnEnter(Object*) {
  if (_prevModule) _prevModule->OnModuleLeft();
  EnterEvent.Raise(this);
}

void Module::CallComplete() {
  // The flag is set before the event, so a listener that calls this again raises nothing and
  // already sees IsCompleted.
  if (!std::exchange(_isCompleted, true)) CompletedEvent.Raise(this);
}

}  // namespace Brakkel::LevelGenerator
