#pragma once

#include "items/equipment/PlayerEquipmentData.h"
#include "player/controls/PlayerLoadoutSlotView.h"

class ItemDataSO;
class PlayerEquipment;
namespace engine {
class Text;
}

// The slot of something that he doesn't carry in his hands, an aid kit: shows what the save has in that slot of the
// loadout, and how many. Its button calls Use.
class PlayerItemSlotView : public PlayerLoadoutSlotView {
 public:
  EquipmentSlotTypes SlotType = EquipmentSlotTypes::Utility1;
  Ref<ItemDataSO> OverrideItem;  // may be none: a level may give him this in place of what is in that slot
  Ref<engine::Text> CountView;
  SceneEvent<ItemDataSO*> UseEvent;

  void Use();
  void UpdateData() override;
  void ClearData() override;

  static void Describe(Type<PlayerItemSlotView>& type);

 protected:
  void OnBind() override;

 private:
  Ref<PlayerEquipment> _equipment;
  Ref<ItemDataSO> _itemData;
};
