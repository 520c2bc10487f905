#pragma once

#include "shop/pages/TabbedShop.h"

class RectTransformFollow;

// The armoury: a page for each of the three guns that the player carries, and one for grenades and kits. The soldier
// holds the selected weapon, and a label follows it. templates/menu/pages/armoury is the whole of it.
class WeaponShop : public TabbedShop {
 public:
  int MainIndex = 0, SpecialIndex = 1, SidearmIndex = 2, AmmoIndex = 3;  // of the tabs
  // Each of these may be none.
  Ref<RectTransformFollow> WeaponPointer;
  Ref<engine::Text> WeaponPointerNameView, WeaponPointerFirepowerView;

  void ShowMain() { OpenTab(MainIndex); }
  void ShowSpecial() { OpenTab(SpecialIndex); }
  void ShowAmmo() { OpenTab(AmmoIndex); }

  static void Describe(Type<WeaponShop>& type);

 protected:
  EquipmentPage SectionPage() const override { return EquipmentPage::Weapons; }
  void FramePreview(int tabIndex) override;
  void PlacePointer() override;
  void Equip(ItemDataSO& item, const ShopPage* page) override;
  void FillUpgradeDialog(Vask::UISystem::DialogPopup& dialog, ItemDataSO* item) override;
};
