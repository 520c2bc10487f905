#pragma once

#include "shop/pages/CardPage.h"
#include "shop/pages/ItemCardView.h"

class OutfitDataSO;

// An outfit's card, with the health that it adds.
class EquipItemView : public ItemCardView {
 public:
  Ref<engine::Text> HealthView;

  OutfitDataSO* OutfitData() const;  // null before SetData

  static void Describe(Type<EquipItemView>& type);

 protected:
  bool Accepts(const ItemDataSO* item) const override;
  std::string BadgePath() const override;
  std::string ShownName() const override { return ItemData->ShopData.Name; }
  void DrawFigures() override;
};

// The outfits of its list that are shown or owned, whatever their type.
class OutfitPage : public CardPage {
 public:
  OutfitTypes OutfitType = OutfitTypes::Headgear;  // the slot that takes what is bought or equipped here

  bool IsItemEquipped(const ItemDataSO* item) const override;
  void ApplyPreview(EquipmentPreviewController& preview, int, ItemDataSO* selectedItemData) override;

  static void Describe(Type<OutfitPage>& type);

 protected:
  bool ShouldCreateItem(const ItemDataSO* item) const override;
  virtual bool ShouldCreateOutfitItem(const OutfitDataSO& outfit) const;
};
