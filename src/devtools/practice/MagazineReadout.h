#pragma once

#include "Common.h"

namespace engine {
class Text;
}
class HumanoidWeaponsController;

// For practice scenes: writes how many bullets are left in the weapon that a soldier holds.
class MagazineReadout : public Component {
 public:
  Ref<HumanoidWeaponsController> Holder;
  Ref<engine::Text> Label;      // "12 / 30"; keeps its text while his hands are empty
  SceneEvent<bool> EmptyEvent;  // after every change: whether none is left

  static void Describe(Type<MagazineReadout>& type);

 protected:
  void OnFrame() override;

 private:
  Int2 _shown{-1, -1};
};
