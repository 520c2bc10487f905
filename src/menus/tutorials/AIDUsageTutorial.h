#pragma once

#include "Common.h"

class ItemDataSO;
class PlayerControllsUI;
namespace engine {
class Image;
}

// From its start it takes the controls away, wounds the player, and points at the aid kit until his health changes. He
// is given a kit if he has none.
class AIDUsageTutorial : public Component {
 public:
  Ref<PlayerControllsUI> PlayerControlls;
  Ref<engine::Image> AIDPointer;  // its object is switched on and off
  Ref<ItemDataSO> AIDItem;
  SceneEvent<> NeedDamageEvent;  // just before the wound: let something blow up

  static void Describe(Type<AIDUsageTutorial>& type);

 protected:
  void OnStart() override { StartRoutine(TeachIE()); }

 private:
  Routine TeachIE();
  void OnHealthChanged(float) { _waiting = false; }

  bool _waiting = false;
};
