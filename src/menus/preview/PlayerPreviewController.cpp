/*
 * Turns a focus value into one call on Camera, which must have been given the soldier by Init
 * first.
 */
#include "menus/preview/PlayerPreviewController.h"

#include "menus/preview/PlayerPreview.h"
#include "menus/preview/PlayerPreviewCamera.h"

void PlayerPreviewController::Init() {
  // The flag is set before the call, so a second Init, such as OnStart after an earlier call,
  // doesn't subscribe the camera to weapon changes twice.
  if (!std::exchange(_inited, true)) Camera->Init(Preview.Get());
}

void PlayerPreviewController::SetFocus(FocusTypes focusType) {
  // A number outside the enum matches no case and leaves the view as it is.
  switch (focusType) {
    case FocusTypes::None: return Camera->ClearCamera();
    case FocusTypes::Fullbody: return Camera->FullBody();
    case FocusTypes::Head: return Camera->ToHead();
    case FocusTypes::Body: return Camera->ToBody();
    case FocusTypes::Legs: return Camera->ToLegs();
    case FocusTypes::Boots: return Camera->ToBoots();
    case FocusTypes::Weapon: return Camera->ToMainWeapon();
    case FocusTypes::WeaponCharm: return Camera->ToCharm();
  }
}

void PlayerPreviewController::Describe(Type<PlayerPreviewController>& type) {
  type.Field("Preview", &PlayerPreviewController::Preview);
  type.Field("Camera", &PlayerPreviewController::Camera);
  type.Operation("SetFocus", &PlayerPreviewController::SetFocus);
  type.Operation("FocusReset", &PlayerPreviewController::FocusReset);
}
