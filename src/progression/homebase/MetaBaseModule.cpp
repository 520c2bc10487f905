/*
 * Keeps a module's unlocked flag and its saved form, and passes one object's active state on to
 * others. SetSaveData loads the flag silently and OnCreate raises the event for the flag it finds,
 * so saved data must be in by then for the event to match it. MetaBaseRenderer has no event to
 * listen to: it compares its activator with the last shown state each frame.
 */
#include "progression/homebase/MetaBaseModule.h"

#include "engine/data/Records.h"

namespace {

struct ModuleData {
  bool Unlocked = false;
  static void Describe(Type<ModuleData>& type) { type.Field("Unlocked", &ModuleData::Unlocked); }
};

}  // namespace

void MetaBaseModule::Unlock() {
  // A module that is already unlocked raises nothing again. The flag is set before the events, so
  // listeners see the new state and a nested call ends here.
  if (std::exchange(_unlocked, true)) return;
  UnlockEvent.Raise();
  ActivateEvent.Raise();
}

std::string MetaBaseModule::GetSaveData() const { return engine::ToJson(ModuleData{_unlocked}); }

void MetaBaseModule::SetSaveData(const std::string& data) {
  // Begins as locked, so data that sets no field gives a locked module, even one that was authored
  // as unlocked.
  ModuleData saved;
  engine::FromJson(data, saved);
  _unlocked = saved.Unlocked;
}

void MetaBaseModule::Describe(Type<MetaBaseModule>& type) {
  using Me = MetaBaseModule;
  type.Implements<ISerializeSave>();
  type.Field("_unlocked", &Me::_unlocked);
  type.Field("ActivateEvent", &Me::ActivateEvent);
  type.Field("DeactivateEvent", &Me::DeactivateEvent);
  type.Field("UnlockEvent", &Me::UnlockEvent);
  type.Operation("Unlock", &Me::Unlock);
}

void MetaBaseRenderer::OnFrame() {
  if (Showed == ObjectActivator->Active()) return;
  // The two differ here, so flipping the flag makes it equal to the activator's state.
  Showed = !Showed;
  ShowStateChanged();
}

void MetaBaseRenderer::ShowStateChanged() {
  ShowEvent.Raise(Showed);
  ShowInvertEvent.Raise(!Showed);
  for (Ref<Object> object : HideableObjects)
    if (object) object->SetActive(Showed);
}

void MetaBaseRenderer::Describe(Type<MetaBaseRenderer>& type) {
  using Me = MetaBaseRenderer;
  type.Field("ObjectActivator", &Me::ObjectActivator);
  type.Field("Showed", &Me::Showed);
  type.Field("HideableObjects", &Me::HideableObjects);
  type.Field("ShowEvent", &Me::ShowEvent);
  type.Field("ShowInvertEvent", &Me::ShowInvertEvent);
  type.Operation("ShowStateChanged", &Me::ShowStateChanged);
}
