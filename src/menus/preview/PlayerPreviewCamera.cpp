/*
 * Gives the menu's cameras their targets and hands the chosen one to MainCameraSM. Init must run
 * before any weapon change is handled, since OnWeaponChanged reaches the soldier through _preview.
 * From then on the soldier's EquipController drives the targets, while the public To... calls
 * choose the view through Show and ShowIE.
 */
#include "menus/preview/PlayerPreviewCamera.h"

#include "characters/humanoid/HumanoidParts.h"
#include "items/carried/Charm.h"
#include "menus/preview/PlayerPreview.h"
#include "player/cameras/MainCameraSM.h"
#include "weapons/visuals/WeaponComponents.h"
#include "weapons/visuals/WeaponVisuals.h"

void PlayerPreviewCamera::Init(PlayerPreview* preview) {
  _preview = preview;
  const Humanoid& soldier = *preview->Humanoid;
  HeadCamera->LookAt = soldier.Body->Head;
  soldier.EquipController->ChangedEvent.Add(this, &PlayerPreviewCamera::OnWeaponChanged);
  // The event tells of later changes, so the weapon already in his hands is handled by a direct
  // call.
  OnWeaponChanged(soldier.EquipController->SelectedSlot());
}

void PlayerPreviewCamera::OnWeaponChanged(int) {
  const Humanoid& soldier = *_preview->Humanoid;
  const Weapon* weapon = soldier.EquipController->SelectedWeapon();
  // With nothing selected the camera looks at his right hand, so it still has a target.
  MainWeaponCamera->LookAt = weapon ? weapon->Self() : soldier.Body->HandRight.Get();
  const auto* parts = weapon ? weapon->Get<WeaponComponents>() : nullptr;
  // A weapon without a charm point leaves CharmCamera on its previous target.
  if (parts && parts->Visuals && parts->Visuals->CharmPoint0) CharmCamera->LookAt = parts->Visuals->CharmPoint0->Place;
}

Routine PlayerPreviewCamera::ShowIE(Ref<engine::VirtualCamera> camera) {
  co_await NextFrame();
  MainCameraSM::Instance->SetCamera(camera.Get(), MainCameraSM::CameraGroups::Base, TransitionTime);
}

void PlayerPreviewCamera::ClearCamera() {
  MainCameraSM::Instance->ClearLayer(MainCameraSM::CameraGroups::Base, TransitionTime);
}

void PlayerPreviewCamera::Describe(Type<PlayerPreviewCamera>& type) {
  using Me = PlayerPreviewCamera;
  type.Field("TransitionTime", &Me::TransitionTime);
  type.Field("ObserveCamera", &Me::ObserveCamera);
  type.Field("HeadCamera", &Me::HeadCamera);
  type.Field("BodyCamera", &Me::BodyCamera);
  type.Field("PantsCamera", &Me::PantsCamera);
  type.Field("BootsCamera", &Me::BootsCamera);
  type.Field("MainWeaponCamera", &Me::MainWeaponCamera);
  type.Field("BackWeaponCamera", &Me::BackWeaponCamera);
  type.Field("CharmCamera", &Me::CharmCamera);
  type.Operation("ToBackWeapon", &Me::ToBackWeapon);
}
