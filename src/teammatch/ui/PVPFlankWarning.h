#pragma once

#include "Common.h"

class PVPPlayerController;
class PVPPlayerUI;
struct DamageData;
namespace engine {
class RectTransform;
}

// Points for a moment at who has hit the player's fighter, if that one isn't in the picture.
class PVPFlankWarning : public Component {
 public:
  Ref<PVPPlayerUI> Orders;             // none: the one above
  Ref<engine::RectTransform> Pointer;  // turns about its pivot; points up

  static void Describe(Type<PVPFlankWarning>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnLateFrame() override;

 private:
  void OnHit(const DamageData& hit);

  Ref<PVPPlayerController> _shooter;
  double _hitAt = -INFINITY;  // Clock::Game()
};
