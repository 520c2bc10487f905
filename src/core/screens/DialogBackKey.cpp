/*
 * Raises BackEvent when Escape goes down, unless a later sibling of its dialog has its view
 * showing.
 */
#include "core/screens/DialogBackKey.h"

#include "core/screens/DialogPopup.h"
#include "engine/input/Input.h"

using Vask::UISystem::DialogPopup;

void DialogBackKey::Describe(Type<DialogBackKey>& type) {
  type.FrameOrder(engine::Order::Input);
  type.Field("BackEvent", &DialogBackKey::BackEvent);
}

static bool IsCovered(const Object& dialog) {
  // Without a parent there are no siblings to cover it.
  if (!dialog.Parent()) return false;
  bool above = false;
  for (const Object* other : dialog.Parent()->Children()) {
    const auto* popup = other->Get<DialogPopup>();
    if (above && popup && popup->PopupView->Self()->Active()) return true;
    // Set after the check, so that the dialog doesn't cover itself.
    above |= other == &dialog;
  }
  return false;
}

void DialogBackKey::OnFrame() {
  if (!engine::Input::KeyDown("Escape") || IsCovered(*Ref(Self()->GetInParents<DialogPopup>())->Self())) return;
  engine::Input::ClaimKeys();  // or the one below would be next, once this one is gone
  BackEvent.Raise();
}
