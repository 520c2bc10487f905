/*
 * Shows one piece of saved equipment with its count, and raises UseEvent when it is used. Binding
 * takes the equipment from the owner first, for UpdateData draws nothing without it.
 */
#include "player/controls/PlayerItemSlotView.h"

#include "engine/ui/Text.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/equipment/PlayerEquipment.h"
#include "player/controls/PlayerLoadoutView.h"

void PlayerItemSlotView::OnBind() {
  _equipment = Owner()->PlayerEquipment();
  Deselect();
  DeselectNext();
  UpdateData();
}

void PlayerItemSlotView::UpdateData() {
  _itemData = OverrideItem;
  // An override skips the lookup, which otherwise fills _itemData from the key in the slot; a key
  // that isn't found empties the view.
  if (!_equipment || (!_itemData && !ItemsRepository::GetFromKey(_equipment->GetItemFromSlot(SlotType), _itemData)))
    return ClearData();
  ShowContent(_itemData->Icon.Get());
  CountView->SetNumber(_equipment->GetItemCount(_itemData->Key));
}

void PlayerItemSlotView::ClearData() {
  CountView->SetText("");
  HideContent();
}

void PlayerItemSlotView::Use() {
  if (!_itemData) return;
  UseEvent.Raise(_itemData.Get());
  // A listener may have changed the count, so it is read again.
  if (Owner()) UpdateData();
}

void PlayerItemSlotView::Describe(Type<PlayerItemSlotView>& type) {
  type.Base<PlayerLoadoutSlotView>();
  type.Field("SlotType", &PlayerItemSlotView::SlotType);
  type.Field("OverrideItem", &PlayerItemSlotView::OverrideItem);
  type.Field("CountView", &PlayerItemSlotView::CountView);
  type.Field("UseEvent", &PlayerItemSlotView::UseEvent);
  type.Operation("Use", &PlayerItemSlotView::Use);
}
