#pragma once

#include "Common.h"

class PlayerPreview;
namespace engine {
class VirtualCamera;
}

// The places from which the menu's soldier is seen. Each change reaches MainCameraSM's group Base a frame later, when
// he has taken his new pose. The head's camera follows his head, the weapon's and the charm's what he holds.
class PlayerPreviewCamera : public Component {
 public:
  float TransitionTime = 0.5f;  // seconds
  Ref<engine::VirtualCamera> ObserveCamera, HeadCamera, BodyCamera, PantsCamera, BootsCamera;
  Ref<engine::VirtualCamera> MainWeaponCamera, BackWeaponCamera, CharmCamera;

  void Init(PlayerPreview* preview);
  void FullBody() { Show(ObserveCamera); }
  void ToHead() { Show(HeadCamera); }
  void ToBody() { Show(BodyCamera); }
  void ToLegs() { Show(PantsCamera); }
  void ToBoots() { Show(BootsCamera); }
  void ToMainWeapon() { Show(MainWeaponCamera); }
  void ToBackWeapon() { Show(BackWeaponCamera); }
  void ToCharm() { Show(CharmCamera); }
  void ClearCamera();  // at once

  static void Describe(Type<PlayerPreviewCamera>& type);

 private:
  void Show(Ref<engine::VirtualCamera> camera) { StartRoutine(ShowIE(camera)); }
  Routine ShowIE(Ref<engine::VirtualCamera> camera);
  void OnWeaponChanged(int slotIndex);

  Ref<PlayerPreview> _preview;
};
