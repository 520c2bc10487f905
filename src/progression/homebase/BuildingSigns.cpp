#include "progression/homebase/BuildingSigns.h"

#include "engine/input/Gestures.h"
#include "engine/ui/widgets/Button.h"

void BuildingSigns::OnPointerClick(const engine::PointerEvent& event) {
  // The ground stays under a finger that pans, and so does the building.
  const engine::Finger* finger = engine::Input::Find(event.Pointer);
  if (!finger || engine::Gestures::HasMoved(*finger)) return;
  for (const Ref<engine::Button>& sign : Signs)
    if (sign->IsInteractable()) return sign->Invoke();
}

void BuildingSigns::Describe(Type<BuildingSigns>& type) { type.Field("Signs", &BuildingSigns::Signs); }
