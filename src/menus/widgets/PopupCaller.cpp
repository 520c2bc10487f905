/*
 * Builds a dialog from a template key, remembers it in Instance and shows it. With OneInstance
 * set, a call does nothing while that reference still holds; a failed build leaves the reference
 * as it was.
 */
#include "menus/widgets/PopupCaller.h"

#include "core/screens/DialogPopupBuilder.h"

void PopupCaller::Describe(Type<PopupCaller>& type) {
  type.Field("OneInstance", &PopupCaller::OneInstance);
  type.Field("Reference", &PopupCaller::Reference);
  type.Operation("CallReference", &PopupCaller::CallReference);
  type.Operation("Call", &PopupCaller::Call);
}

void PopupCaller::CallReference() { Call(Reference.Key); }

void PopupCaller::Call(std::string_view assetKey) {
  if (OneInstance && Instance) return;
  Vask::UISystem::DialogPopup* popup = nullptr;
  if (!Vask::UISystem::DialogPopupBuilder::TryBuild(assetKey, popup)) return;
  Instance = popup;
  popup->Show();
}
