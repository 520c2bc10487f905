#pragma once

#include "shop/pages/CardPage.h"

// The weapons for one slot of the loadout: those of its list that are on the shelves, or that the player owns.
class WeaponPage : public CardPage {
 public:
  EquipmentSlotTypes EquipType = EquipmentSlotTypes::Main;

  EquipmentSlotTypes SelectedSlotType() const override { return EquipType; }
  bool IsItemEquipped(const ItemDataSO* item) const override;
  void ApplyPreview(EquipmentPreviewController& preview, int tabIndex, ItemDataSO* selectedItemData) override;

  static void Describe(Type<WeaponPage>& type);

 protected:
  bool ShouldCreateItem(const ItemDataSO* item) const override;
};
