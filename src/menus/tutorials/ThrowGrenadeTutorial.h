#pragma once

#include "Common.h"

class CanvasGroupFader;
class Humanoid;
namespace engine {
class Button;
}

// Whenever it is switched on, it lets the player do nothing but tap the grenade's slot, and then keeps him from
// changing weapons until Finish is called. A player without a grenade is left alone.
class ThrowGrenadeTutorial : public Component {
 public:
  static constexpr int GrenadeSlot = 2;

  Ref<Humanoid> Player;
  Ref<Object> RightSlotsRoot;  // holds the grenade's slot; is switched on, so that a level may hide it until then
  Ref<Object> Locker;          // stops all other touches
  Ref<CanvasGroupFader> Fader;
  Ref<engine::Button> SlotRepetier;                 // with a RectTransformRepeater: is laid over the slot
  Ref<CanvasGroupFader> HoldToAim, ReleaseToThrow;  // hints for the throw itself; each may be none
  SceneEvent<> ThrownEvent;                         // he swings his arm

  void Finish();  // at whatever step: takes the hints away and lets him change weapons again

  static void Describe(Type<ThrowGrenadeTutorial>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override { Finish(); }

 private:
  void OnSlotTapped();
  void OnShot();
  void AskForTap(bool asks);

  bool _locksSwapping = false;
};
