#pragma once

#include "items/catalogue/OutfitTypes.h"
#include "shop/pages/TabbedShop.h"

class RectTransformFollow;

// The section that sells what is worn: an OutfitPage each for head, body, legs and feet, the last two locked until
// their locations open. The camera frames the part of the body by the tab's place in that order. A label follows the
// selected piece on the soldier.
class OutfitShop : public TabbedShop {
 public:
  int HeadIndex = 0, BodyIndex = 1, LegsIndex = 2, FootIndex = 3;  // of the tabs
  Ref<RectTransformFollow> ItemPointer;                            // may be none
  Ref<engine::Text> ItemPointerNameView, ItemPointerParameterView;

  void ShowHead() { OpenTab(HeadIndex); }
  void ShowBody() { OpenTab(BodyIndex); }
  void ShowLegs() { OpenTab(LegsIndex); }
  void ShowFoot() { OpenTab(FootIndex); }

  static void Describe(Type<OutfitShop>& type);

 protected:
  void OnEnable() override;

  EquipmentPage SectionPage() const override { return EquipmentPage::Outfit; }
  void FramePreview(int tabIndex) override;
  void PlacePointer() override;
  void Equip(ItemDataSO& item, const ShopPage* page) override;
  void FillUpgradeDialog(Vask::UISystem::DialogPopup& dialog, ItemDataSO* item) override;

 private:
  OutfitTypes GetSelectedOutfitType() const;
};
