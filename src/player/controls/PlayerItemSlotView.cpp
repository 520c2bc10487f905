#include "player/controls/PlayerItemSlotView.h"

#include "engine/ui/Text.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/equipment/PlayerEquipment.h"
#include "player/controls/PlayerLoadoutView.h"

void PlayerItemSlotView::OnBind() {
  _equipment = Owner()->PlayerEquipment();
  if (_equipment) {
    // The bar is drawn anew after every shot; the catalogue is only asked when the loadout has changed.
    _equipment->EquipChangedEvent.Add(this, &PlayerItemSlotView::FindItem);
    FindItem();
  }
  Deselect();
  DeselectNext();
  UpdateData();
}

void PlayerItemSlotView::FindItem() {
  if (OverrideItem) {
    _itemData = OverrideItem;
    return;
  }
  if (!ItemsRepository::GetFromKey(_equipment->GetItemFromSlot(SlotType), _itemData)) return;
  const auto has = [this](const ItemDataSO* item) { return _equipment->GetItemCount(item->Key) > 0; };
  if (has(_itemData.Get())) return;
  for (ItemDataSO* other : ItemsRepository::GetAllFromType<ItemDataSO>())
    if (other->GetStaticParameter("Health") && has(other)) {
      _itemData = other;
      return;
    }
}

void PlayerItemSlotView::UpdateData() {
  if (!_itemData) return ClearData();
  int count = _equipment->GetItemCount(_itemData->Key);
  ShowContent(_itemData->Icon.Get());
  CountView->SetNumber(count);
  Show(StockView, count > 0);
  Show(SpentView, count <= 0);
}

void PlayerItemSlotView::ClearData() {
  CountView->SetText("");
  HideContent();
}

void PlayerItemSlotView::Use() {
  if (!_itemData) return;
  UseEvent.Raise(_itemData.Get());
  if (Owner()) UpdateData();
}

void PlayerItemSlotView::Describe(Type<PlayerItemSlotView>& type) {
  type.Base<PlayerLoadoutSlotView>();
  type.Field("SlotType", &PlayerItemSlotView::SlotType);
  type.Field("OverrideItem", &PlayerItemSlotView::OverrideItem);
  type.Field("CountView", &PlayerItemSlotView::CountView);
  type.Field("StockView", &PlayerItemSlotView::StockView);
  type.Field("SpentView", &PlayerItemSlotView::SpentView);
  type.Field("UseEvent", &PlayerItemSlotView::UseEvent);
  type.Operation("Use", &PlayerItemSlotView::Use);
}
