/*
 * Fits the tabbed shop to outfits by overriding its steps: locking tabs, framing the preview,
 * placing the label, equipping and filling the upgrade dialog. Equipping and upgrading take the
 * slot from the page's OutfitType, while the label goes by the selected outfit's own type.
 */
#include "shop/outfits/OutfitShop.h"

#include "core/screens/DialogPopup.h"
#include "engine/ui/Text.h"
#include "items/carried/OutfitItem.h"
#include "menus/layout/Followers.h"
#include "missions/campaign/LocationsService.h"
#include "shop/equipment/EquipmentPreviewController.h"
#include "shop/outfits/OutfitPage.h"
#include "shop/pages/Till.h"
#include "shop/upgrades/UpgradeDialogs.h"

using Vask::TabMenu::TabEntry;

void OutfitShop::OnEnable() {
  TabbedShop::OnEnable();
  TabMenu->Init();
  // The locks are worked out at each enabling, so a location opened in the meantime frees its tab.
  // A tab that the menu doesn't have is skipped.
  const auto& unlocks = Till::Equipment().Config->EquipSlotUnlock;
  for (auto [index, location] :
       {std::pair{LegsIndex, unlocks.PantsLocationIndex}, {FootIndex, unlocks.BootsLocationIndex}})
    if (TabEntry* tab = TabMenu->GetTabEntry(index))
      tab->Button->SetLocked(!LocationsService::IsLocationUnlocked(location));
}

// None when no page is current or the current one isn't an OutfitPage.
OutfitTypes OutfitShop::GetSelectedOutfitType() const {
  auto* page = dynamic_cast<OutfitPage*>(CurrentPage());
  return page ? page->OutfitType : OutfitTypes::None;
}

// The cases are fixed numbers that match the default tab indices. Changing HeadIndex or its
// fellows doesn't change them, so the two must be kept in step. Any other index, such as -1,
// frames the whole body.
void OutfitShop::FramePreview(int tabIndex) {
  switch (tabIndex) {
    case 0: return Preview().FocusHead();
    case 1: return Preview().FocusBody();
    case 2: return Preview().FocusLegs();
    case 3: return Preview().FocusBoots();
    default: return Preview().FocusFullbody();
  }
}

void OutfitShop::PlacePointer() {
  if (!ItemPointer) return;
  auto* outfit = dynamic_cast<OutfitDataSO*>(SelectedItem());
  // Without a selected outfit, or without a model for its type on the soldier, this is null and
  // the label is hidden.
  Object* model = outfit ? Preview().GetCurrentOutfitByType(outfit->OutfitType) : nullptr;
  ItemPointer->UseWorldTarget = true;
  ItemPointer->Self()->SetActive(model);
  if (!model) return;
  const OutfitItem* worn = model->Get<OutfitItem>();
  // The model may name its own spot for the label; failing that, the label follows the model
  // itself.
  ItemPointer->SetWorldTarget(worn && worn->Pointer ? worn->Pointer.Get() : model);
  ItemPointerNameView->SetText(outfit->ShopData.Name);
  ItemPointerParameterView->SetNumber(outfit->GetHealth());
}

void OutfitShop::Equip(ItemDataSO& item, const ShopPage* page) {
  auto* outfits = dynamic_cast<const OutfitPage*>(page);
  // The page decides the slot here, and the item's own type is not consulted.
  Till::Equipment().SetOutfit(item.Key, outfits ? outfits->OutfitType : OutfitTypes::None);
}

void OutfitShop::FillUpgradeDialog(Vask::UISystem::DialogPopup& dialog, ItemDataSO* item) {
  Ref(dialog.Self()->GetInChildren<UpgradeOutfitDialog>(true))
      ->SetData(dynamic_cast<OutfitDataSO*>(item), GetSelectedOutfitType());
}

void OutfitShop::Describe(Type<OutfitShop>& type) {
  using Me = OutfitShop;
  type.Base<TabbedShop>();
  type.Field("HeadIndex", &Me::HeadIndex);
  type.Field("BodyIndex", &Me::BodyIndex);
  type.Field("LegsIndex", &Me::LegsIndex);
  type.Field("FootIndex", &Me::FootIndex);
  type.Field("ItemPointer", &Me::ItemPointer);
  type.Field("ItemPointerNameView", &Me::ItemPointerNameView);
  type.Field("ItemPointerParameterView", &Me::ItemPointerParameterView);
  type.Operation("ShowHead", &Me::ShowHead);
  type.Operation("ShowBody", &Me::ShowBody);
  type.Operation("ShowLegs", &Me::ShowLegs);
  type.Operation("ShowFoot", &Me::ShowFoot);
}
