/*
 * Carries a scene's call to the player's PlayerEquipment, with the item and target set on the
 * component. Item must be set, since its Key is read without a check.
 */
#include "items/equipment/PlayerEquipmentSetter.h"

#include "core/startup/AppContext.h"
#include "items/profile/UserData.h"

namespace {
// Looked up anew at each call through AppContext, which must be up by then with its
// UserDataModule.
PlayerEquipment& Equipment() { return *AppContext::Instance->UserDataModule->Equipment; }
}  // namespace

void PlayerEquipmentSetter::SetToSlot() { Equipment().SetItemToSlot(Item->Key, Slot); }
void PlayerEquipmentSetter::SetOutfit() { Equipment().SetOutfit(Item->Key, OutfitType); }
void PlayerEquipmentSetter::SetItemCount(int count) { Equipment().SetItemCount(Item->Key, count, true); }
// With 5 owned, a count of 2 makes 7 here and 2 in SetItemCount.
void PlayerEquipmentSetter::AddItemCount(int count) { Equipment().AddItemCount(Item->Key, count, true); }

void PlayerEquipmentSetter::Describe(Type<PlayerEquipmentSetter>& type) {
  type.Field("Item", &PlayerEquipmentSetter::Item);
  type.Field("OutfitType", &PlayerEquipmentSetter::OutfitType);
  type.Field("Slot", &PlayerEquipmentSetter::Slot);
  type.Operation("SetToSlot", &PlayerEquipmentSetter::SetToSlot);
  type.Operation("SetOutfit", &PlayerEquipmentSetter::SetOutfit);
  type.Operation("SetItemCount", &PlayerEquipmentSetter::SetItemCount);
  type.Operation("AddItemCount", &PlayerEquipmentSetter::AddItemCount);
}
