#pragma once

#include "shop/equipment/EquipMenuSlots.h"
#include "shop/equipment/EquipmentScreenSection.h"

class EquipmentPreviewController;
class EquipmentScreen;
class TouchObjectRotator2;

// The inventory: the saved loadout as tiles around the soldier, and his two totals. A tap on a tile opens the section
// that fills it, or says which location opens it. A weapon's charm and ammunition are hidden while its slot is empty;
// the ammunition tiles are always locked.
class PlayerEquipmentScreen : public EquipmentScreenSection {
 public:
  Ref<TouchObjectRotator2> PlayerRotator;
  Ref<engine::Text> HealthView, FirepowerView;
  Ref<EquipMenu_WeaponSlot> MainSlot, SpecialSlot, SidearmSlot;
  Ref<EquipMenu_ItemSlot> MainCharmSlot, MainAmmoSlot, SpecialCharmSlot, SpecialAmmoSlot;
  Ref<EquipMenu_ItemSlot> ClothSkinSlot, ThrowSlot1, UsageSlot1;
  Ref<EquipMenu_OutfitSlot> OutfitSlotHead, OutfitSlotBody, OutfitSlotPants, OutfitSlotBoots;

  void Init(EquipmentPreviewController* previewController, EquipmentScreen* equipmentScreen);  // once, by that screen

  static void Describe(Type<PlayerEquipmentScreen>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnOpen(EquipmentViewState) override;

 private:
  void UpdateSlots();
  void OnClick(const EquipMenu_Slot& slot, std::function<void(EquipmentScreen&)> open);
  bool TryOpenSlot(int locationIndex) const;  // says what opens it when it is locked

  AssetReference _slotUnlockDialog;  // authored
  Ref<EquipmentScreen> _equipmentScreen;
};
