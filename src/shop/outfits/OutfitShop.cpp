#include "shop/outfits/OutfitShop.h"

#include "core/screens/DialogPopup.h"
#include "engine/ui/Text.h"
#include "items/carried/OutfitItem.h"
#include "menus/layout/Followers.h"
#include "missions/campaign/LocationsService.h"
#include "shop/equipment/EquipmentPreviewController.h"
#include "shop/equipment/EquipmentSlotUnlockDialog.h"
#include "shop/outfits/OutfitPage.h"
#include "shop/pages/Till.h"
#include "shop/upgrades/UpgradeDialogs.h"

using Vask::TabMenu::TabEntry;

void OutfitShop::OnCreate() {
  TabMenu->Init();
  for (int index : {LegsIndex, FootIndex})
    if (TabEntry* tab = TabMenu->GetTabEntry(index)) tab->Button->ClickEvent.Add(this, &OutfitShop::OnTabClick);
}

void OutfitShop::OnEnable() {
  TabbedShop::OnEnable();
  for (int index : {LegsIndex, FootIndex})
    if (TabEntry* tab = TabMenu->GetTabEntry(index))
      tab->Button->SetLocked(!LocationsService::IsLocationUnlocked(UnlockLocationOf(index)));
}

int OutfitShop::UnlockLocationOf(int tabIndex) const {
  const auto& unlocks = Till::Equipment().Config->EquipSlotUnlock;
  return tabIndex == LegsIndex ? unlocks.PantsLocationIndex : tabIndex == FootIndex ? unlocks.BootsLocationIndex : -1;
}

void OutfitShop::OnTabClick(TabEntry* tab) {
  if (tab->Button->IsLocked && !SlotUnlockDialog.Key.empty())
    EquipmentSlotUnlockDialog::Open(SlotUnlockDialog, UnlockLocationOf(tab->GetIndex()));
}

OutfitTypes OutfitShop::GetSelectedOutfitType() const {
  auto* page = dynamic_cast<OutfitPage*>(CurrentPage());
  return page ? page->OutfitType : OutfitTypes::None;
}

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
  if (DescriptionView) DescriptionView->SetText(SelectedItem() ? SelectedItem()->ShopData.Description : "");
  if (!ItemPointer) return;
  auto* outfit = dynamic_cast<OutfitDataSO*>(SelectedItem());
  Object* model = outfit ? Preview().GetCurrentOutfitByType(outfit->OutfitType) : nullptr;
  ItemPointer->UseWorldTarget = true;
  ItemPointer->Self()->SetActive(model);
  if (!model) return;
  const OutfitItem* worn = model->Get<OutfitItem>();
  ItemPointer->SetWorldTarget(worn && worn->Pointer ? worn->Pointer.Get() : model);
  ItemPointerNameView->SetText(outfit->ShopData.Name);
  ItemPointerParameterView->SetNumber(outfit->GetHealth());
  if (!ItemPointerChangeView) return;
  const int change = outfit->GetHealth() - Till::Equipment().GetOutfitHealth(outfit->OutfitType);
  ItemPointerChangeView->SetText(change ? format("{:+}", change) : "");
  ItemPointerChangeView->Color = change > 0 ? GainColor : LossColor;
}

void OutfitShop::Equip(ItemDataSO& item, const ShopPage* page) {
  auto* outfits = dynamic_cast<const OutfitPage*>(page);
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
  type.Field("ItemPointerChangeView", &Me::ItemPointerChangeView);
  type.Field("GainColor", &Me::GainColor);
  type.Field("LossColor", &Me::LossColor);
  type.Field("DescriptionView", &Me::DescriptionView);
  type.Field("SlotUnlockDialog", &Me::SlotUnlockDialog);
  type.Operation("ShowHead", &Me::ShowHead);
  type.Operation("ShowBody", &Me::ShowBody);
  type.Operation("ShowLegs", &Me::ShowLegs);
  type.Operation("ShowFoot", &Me::ShowFoot);
}
