#pragma once

#include "Common.h"

class CameraOcclusionFadeController;
class PlayerHumanoid;

// Fades the long weapon on the player's back while he leans out to the left with a sidearm, where it would stand in the
// camera's way. The weapon needs a CameraOcclusionFadeController.
class PlayerOcclusionFadeController : public Component {
 public:
  static void Describe(Type<PlayerOcclusionFadeController>& type);

 protected:
  void OnLateFrame() override;
  void OnDisable() override { Watch(nullptr); }

 private:
  void Watch(CameraOcclusionFadeController* fade);
  bool IsInTheWay() const;

  Ref<PlayerHumanoid> _player;  // authored, as the next
  int _inventorySlotIndex = 0;
  Ref<CameraOcclusionFadeController> _activeFadeController;
};
