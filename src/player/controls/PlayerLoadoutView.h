#pragma once

#include "Common.h"

class HumanoidEquipController;
class PlayerEquipment;
class PlayerHumanoid;
class PlayerLoadoutSlotView;
namespace engine {
class CanvasGroup;
}
namespace InventorySystem {
class Item;
}

// The bar of the player's weapons, grenades and kits. A tap changes weapons. Where he may not, it is dim and deaf. The
// controls call Init.
class PlayerLoadoutView : public Component {
 public:
  struct SlotViewDefinition {
    int SlotIndex = 0;              // of the inventory; any free number for a view that doesn't use it
    bool UseInventorySlot = false;  // else the view knows by itself what it shows
    bool CanBeSelected = false;     // it has a button, and is marked while its weapon is held
    Ref<PlayerLoadoutSlotView> View;

    static void Describe(Type<SlotViewDefinition>& type);
  };

  std::vector<SlotViewDefinition> ViewDefinitions;
  float FadeSpeed = 2, FadeValue = 0.4f;  // a second; how much is left of it while it is dim
  Event<> CancelThrowEvent;
  Event<int> SelectSlotEvent;  // every tap, whether or not a change began

  void Init(PlayerHumanoid* player);
  PlayerHumanoid* Player() const { return _player.Get(); }
  ::PlayerEquipment* PlayerEquipment() const;                 // the saved one; null before start-up
  InventorySystem::Item* GetItemInSlot(int slotIndex) const;  // null when there is none, or no such slot
  PlayerLoadoutSlotView* FindView(int slotIndex) const;       // the first with that number, or null

  void SelectSlot(int index);  // a tap
  void SelectWeapon(int slotIndex);
  void SetSlotVisible(int slotIndex, bool isVisible);

  void UpdateView();
  void SetThrowAimingSlot(int slotIndex);  // that grenade's slot turns into a cancel button; -1: none
  bool IsPointerOverCancelThrowArea(Vec2 screenPoint) const;
  void CancelThrowClick() { CancelThrowEvent.Raise(); }

  static void Describe(Type<PlayerLoadoutView>& type);

 protected:
  void OnFrame() override;

 private:
  HumanoidEquipController& Equip() const;
  void UpdateSlot(const SlotViewDefinition& definition);
  void SelectView(int slotIndex);
  void SetNextIndication(int slotIndex);  // what he is changing to; -1: none

  Ref<engine::CanvasGroup> _canvasGroup;  // authored
  Ref<PlayerHumanoid> _player;
  bool _inited = false, _lastCanSwap = true;
};
