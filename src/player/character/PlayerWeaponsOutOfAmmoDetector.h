#pragma once

#include "core/control/ICondition.h"
#include "items/equipment/PlayerEquipmentData.h"

class Humanoid;

// Loses the level as soon as none of the player's watched weapons can fire any more. A slot that is empty counts as
// spent; without watched slots it never completes.
class PlayerWeaponsOutOfAmmoDetector : public Component, public ICondition {
 public:
  std::vector<EquipmentSlotTypes> WeaponSlots{EquipmentSlotTypes::Main, EquipmentSlotTypes::Special};

  void Init();  // at its start, if nobody did before

  bool IsComplete() const override { return _isComplete; }

  static void Describe(Type<PlayerWeaponsOutOfAmmoDetector>& type);

 protected:
  void OnStart() override { Init(); }
  void OnFrame() override { Evaluate(); }

 private:
  void Evaluate();
  bool CanFire(int slotIndex) const;

  bool _isComplete = false;
  Ref<Humanoid> _player;
  std::vector<int> _slotIndexes;  // of his inventory; -1 for a type that he has no slot for
};
