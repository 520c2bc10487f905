/*
 * Narrows the general card and card page to outfits by means of dynamic casts. The card refuses
 * other items with a logged error, while the page just leaves them out.
 */
#include "shop/outfits/OutfitPage.h"

#include "engine/ui/Text.h"
#include "shop/equipment/EquipmentPreviewController.h"
#include "shop/pages/Till.h"

OutfitDataSO* EquipItemView::OutfitData() const { return dynamic_cast<OutfitDataSO*>(ItemData.Get()); }

bool EquipItemView::Accepts(const ItemDataSO* item) const {
  // A null item fails the cast too, so it is logged and refused like one of the wrong type.
  if (dynamic_cast<const OutfitDataSO*>(item)) return true;
  Log::Error("Equip item view requires OutfitItemDataSO", this);
  return false;
}

std::string EquipItemView::BadgePath() const {
  return format("new_outfit/{}/{}", NameOf(OutfitData()->OutfitType), ItemData->Key);
}

void EquipItemView::DrawFigures() { HealthView->SetNumber(OutfitData()->GetHealth()); }

void EquipItemView::Describe(Type<EquipItemView>& type) {
  type.Base<ItemCardView>();
  type.Field("HealthView", &EquipItemView::HealthView);
}

bool OutfitPage::IsItemEquipped(const ItemDataSO* item) const {
  auto* outfit = dynamic_cast<const OutfitDataSO*>(item);
  // Asks for the slot of the outfit's own type and not the page's OutfitType, since the list may
  // hold several types.
  return outfit && Till::Equipment().GetOutfit(outfit->OutfitType) == outfit->Key;
}

void OutfitPage::ApplyPreview(EquipmentPreviewController& preview, int, ItemDataSO* selectedItemData) {
  // Anything that isn't an outfit, null included, reaches the preview as null.
  preview.PreviewOutfitItem(dynamic_cast<OutfitDataSO*>(selectedItemData));
}

bool OutfitPage::ShouldCreateItem(const ItemDataSO* item) const {
  auto* outfit = dynamic_cast<const OutfitDataSO*>(item);
  return outfit && ShouldCreateOutfitItem(*outfit);
}

bool OutfitPage::ShouldCreateOutfitItem(const OutfitDataSO& outfit) const { return IsVisibleOrOwned(&outfit); }

void OutfitPage::Describe(Type<OutfitPage>& type) {
  type.Base<CardPage>();
  type.Field("OutfitType", &OutfitPage::OutfitType);
}
