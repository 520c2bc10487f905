#pragma once

#include "core/damage/DamageData.h"

namespace engine {
class CanvasGroup;
}

// A banner that flashes up, with a sound, when the player has killed by a shot to the head.
class HeadshotNearMiss : public Component {
 public:
  Ref<engine::CanvasGroup> Target;  // the banner; its object is switched on and off
  float Duration = 0;               // seconds that it stays wholly shown
  Ref<AudioClip> ShowAudio;

  void Show();  // from nothing, also while it is there

  static void Describe(Type<HeadshotNearMiss>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnHeadshot(DamageData damage);
  Routine ShowIE();

  float dampVelocity = 0;
  RoutineHandle _show;
};
