#pragma once

#include "Common.h"

class ItemDataSO;
class PlayerControllsUI;
namespace engine {
class Image;
}

// From its start it takes the controls away, wounds the player, and points at the aid kit until his health changes. He
// is given a kit if he has none. Switched off, it gives the controls back.
class AIDUsageTutorial : public Component {
 public:
  Ref<PlayerControllsUI> PlayerControlls;
  Ref<engine::Image> AIDPointer;  // its object is switched on and off
  Ref<ItemDataSO> AIDItem;
  SceneEvent<> NeedDamageEvent;  // just before the wound: let something blow up

  static void Describe(Type<AIDUsageTutorial>& type);

 protected:
  void OnStart() override { StartRoutine(TeachIE()); }
  void OnDisable() override { End(); }

 private:
  Routine TeachIE();
  bool ProvideKit() const;  // false when his slot has none all the same
  void End();
  void OnHealthChanged(float) { _waiting = false; }

  bool _hasControls = false, _waiting = false;
};
