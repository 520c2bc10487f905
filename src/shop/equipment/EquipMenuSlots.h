#pragma once

#include "Common.h"

class ItemDataSO;
class OutfitDataSO;
class SpritesListSO;
class WeaponDataSO;
namespace engine {
class Image;
class Text;
}  // namespace engine

// A tile of the inventory: empty, or filled with an item in the frame of its rarity. Its object carries a button too.
class EquipMenu_Slot : public Component {
 public:
  Ref<Object> Empty, Filled;
  Ref<engine::Image> RarityFrame;
  Ref<SpritesListSO> RarityFrames;
  Ref<engine::Image> IconView;
  Ref<engine::Text> NameView;

  void UpdateData();  // draws it anew

  static void Describe(Type<EquipMenu_Slot>& type);

 protected:
  void SetItem(ItemDataSO* item);
  virtual bool ShowLock() { return false; }  // whether it is locked: then it is neither empty nor filled
  virtual void DrawTexts(const ItemDataSO& item) = 0;

 private:
  Ref<ItemDataSO> _data;
};

// One that looks locked while it is, whatever it holds.
class EquipMenu_LockableSlot : public EquipMenu_Slot {
 public:
  Ref<Object> Locked;

  void SetLocked(bool locked);

  static void Describe(Type<EquipMenu_LockableSlot>& type);

 protected:
  bool ShowLock() override;

 private:
  bool _locked = false;
};

// A weapon with its firepower.
class EquipMenu_WeaponSlot : public EquipMenu_Slot {
 public:
  Ref<engine::Text> PowerView;

  void SetData(WeaponDataSO* weapon);  // null empties it

  static void Describe(Type<EquipMenu_WeaponSlot>& type);

 protected:
  void DrawTexts(const ItemDataSO& item) override;
};

// Something worn, with the health that it adds.
class EquipMenu_OutfitSlot : public EquipMenu_LockableSlot {
 public:
  Ref<Object> HealthParamView;  // has a text below it; hidden when there is no health to add. May be none
  Ref<Object> ArmorParamView;   // always hidden; may be none

  void SetData(OutfitDataSO* outfit);

  static void Describe(Type<EquipMenu_OutfitSlot>& type);

 protected:
  void DrawTexts(const ItemDataSO& item) override;
};

// A charm, ammunition, a skin, grenades or kits. NameView may be none here.
class EquipMenu_ItemSlot : public EquipMenu_LockableSlot {
 public:
  Ref<engine::Text> CounterView;  // how many he has; may be none

  void SetData(ItemDataSO* item) { SetItem(item); }

  static void Describe(Type<EquipMenu_ItemSlot>& type);

 protected:
  void DrawTexts(const ItemDataSO& item) override;
};
