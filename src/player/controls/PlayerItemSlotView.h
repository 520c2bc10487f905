#pragma once

#include "items/equipment/PlayerEquipmentData.h"
#include "player/controls/PlayerLoadoutSlotView.h"

class ItemDataSO;
class PlayerEquipment;
namespace engine {
class Text;
}

// The slot of something that he doesn't carry in his hands, an aid kit: shows what the save has in that slot of the
// loadout, and how many. When none is left there it shows another kind of kit that he has. Its button calls Use.
class PlayerItemSlotView : public PlayerLoadoutSlotView {
 public:
  EquipmentSlotTypes SlotType = EquipmentSlotTypes::Utility1;
  Ref<ItemDataSO> OverrideItem;  // may be none: a level may give him this in place of what is in that slot
  Ref<engine::Text> CountView;
  Ref<Object> StockView;  // this and the next may be none: shown while there are some,
  Ref<Object> SpentView;  // and while the count is 0
  SceneEvent<ItemDataSO*> UseEvent;

  void Use();
  void UpdateData() override;
  void ClearData() override;

  static void Describe(Type<PlayerItemSlotView>& type);

 protected:
  void OnBind() override;

 private:
  void FindItem();

  Ref<PlayerEquipment> _equipment;
  Ref<ItemDataSO> _itemData;
};
