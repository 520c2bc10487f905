/*
 * Gives taps their sound in two ways: ButtonClickSound listens to the one control it sits on,
 * while GlobalClickUISound watches the input every frame and sounds for buttons in general.
 */
#include "menus/widgets/ButtonClickSound.h"

#include "core/audio/GlobalAudio.h"
#include "engine/input/Input.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Toggle.h"

void ButtonClickSound::Describe(Type<ButtonClickSound>& type) {
  type.Field("CustomClick", &ButtonClickSound::CustomClick);
  type.Field("Disabled", &ButtonClickSound::Disabled);
}

void ButtonClickSound::OnStart() {
  // A toggle goes before a button if the object has both; without a toggle there must be a button.
  if (auto* toggle = Get<engine::Toggle>()) toggle->Tapped.Add(this, &ButtonClickSound::OnClick);
  else Ref<engine::Button>(Get<engine::Button>())->Click.Add(this, &ButtonClickSound::OnClick);
}

void ButtonClickSound::OnClick() {
  if (Disabled || !GlobalAudio::Instance) return;
  if (CustomClick) GlobalAudio::Instance->UI->PlayOneShot(CustomClick);
  else GlobalAudio::Instance->PlayDefaultClick();
}

void GlobalClickUISound::Describe(Type<GlobalClickUISound>& type) {
  type.Field("ClickClip", &GlobalClickUISound::ClickClip);
}

void GlobalClickUISound::OnFrame() {
  auto fingers = engine::Input::Fingers();
  engine::Selectable* pressed = engine::Ui::LastPressed();
  // Sounds as the finger goes down, not at the finished click. Only the first finger counts, and a
  // pressed control that has no Button stays silent.
  if (!fingers.empty() && fingers.front().WentDown && pressed && pressed->Get<engine::Button>())
    GlobalAudio::Instance->UI->PlayOneShot(ClickClip);
}
