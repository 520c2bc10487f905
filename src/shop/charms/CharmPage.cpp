/*
 * Fills a card page with charms and ties it to one weapon slot. Membership of the seasonal list
 * decides both where a charm stands and which card template it gets, while SlotType directs the
 * equipped mark and the preview.
 */
#include "shop/charms/CharmPage.h"

#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "shop/charms/CharmItemView.h"
#include "shop/equipment/EquipmentPreviewController.h"
#include "shop/pages/Till.h"

bool CharmPage::IsSeasonal(const ItemDataSO* item) const {
  // Without a seasonal list no charm is seasonal, so Items then relies on visibility alone.
  return SeasonalItemsList && std::ranges::count(SeasonalItemsList->Items, item, &ItemsListSO::Entry::Get);
}

std::vector<ItemDataSO*> CharmPage::Items() const {
  std::vector<ItemDataSO*> charms;
  if (SeasonalItemsList) charms = SeasonalItemsList->GetItemsOfType<ItemDataSO>();
  // Seasonal charms are skipped because they are already in the list. With A and B in season and
  // B, C and a hidden D from CardPage, the result is A, B, C.
  for (ItemDataSO* charm : CardPage::Items())
    if (!IsSeasonal(charm) && ItemsRepository::Availability->IsVisible(charm)) charms.push_back(charm);
  return charms;
}

ShopItemView* CharmPage::CreateItemView(ItemDataSO* item) {
  return Object::Instantiate((IsSeasonal(item) ? CharmSeasonViewTemplate : CharmViewTemplate).Get(), ContentRoot.Get());
}

ItemDataSO* CharmPage::GetSelection(ItemDataSO* currentSelection) const {
  if (ItemDataSO* charm = CardPage::GetSelection(currentSelection)) return charm;
  // Reached only when CardPage has no choice; cards are tried in the order of ItemViews.
  for (const Ref<ShopItemView>& card : ItemViews())
    if (IsItemViewSelectable(*card)) return card->ItemData.Get();
  return nullptr;
}

bool CharmPage::IsItemEquipped(const ItemDataSO* item) const {
  return item && Till::Equipment().GetCharm(SlotType) == item->Key;
}

void CharmPage::ApplyPreview(EquipmentPreviewController& preview, int, ItemDataSO* selectedItemData) {
  preview.PreviewCharmItem(SlotType, selectedItemData);
}

void CharmPage::Describe(Type<CharmPage>& type) {
  type.Base<CardPage>();
  type.Field("SeasonalItemsList", &CharmPage::SeasonalItemsList);
  type.Field("CharmViewTemplate", &CharmPage::CharmViewTemplate);
  type.Field("CharmSeasonViewTemplate", &CharmPage::CharmSeasonViewTemplate);
}
