#pragma once

#include "items/catalogue/OutfitTypes.h"
#include "items/equipment/PlayerEquipmentData.h"

class Humanoid;
class ItemDataSO;
class OutfitDataSO;
class PlayerEquipmentLoader;
class PlayerOutfitController;
class PlayerSkinLoader;
class Weapon;

// The player's soldier in the menu, dressed and armed from the save, and again whenever the loadout changes. Shops let
// him try things on; those last until he is dressed anew, and are never saved. See templates/menu/soldier.
class PlayerPreview : public Component {
 public:
  static constexpr int MainSlot = 0, SpecialSlot = 1, SidearmSlot = 3;  // of his inventory

  Ref<Object> Model;  // what RotateToAngle turns
  Ref<::Humanoid> Humanoid;
  Ref<PlayerEquipmentLoader> EquipmentLoader;
  Ref<PlayerOutfitController> OutfitController;
  Ref<PlayerSkinLoader> SkinLoader;
  int TargetWeaponIndex = MainSlot;  // what he holds after he was dressed
  bool UpdateOnEnable = true;        // a frame later
  bool UpdateEquip = true;           // off: he is never dressed anew
  bool UpdateForce = false;          // the weapon is in his hands at once; else he draws it
  Event<> UpdatedEvent;              // he was dressed anew

  bool IsInitialized() const { return _isInitialized; }  // from his start on
  void UpdatePreview();                                  // from the saved loadout
  void RestoreLoadout();                                 // the same, with the main weapon in his hands
  void RotateToAngle(float angle, float time);           // degrees of yaw, seconds of game time

  // Each ignores a slot that he hasn't got, and a null weapon or outfit. A null charm takes the charm off.
  void ShowPreviewWeapon(int slotIndex);  // holds it up to be seen, until HideWeaponPreview
  void ShowPreviewWeapon(EquipmentSlotTypes slotType, ItemDataSO* itemData);
  void ShowPreviewCharm(EquipmentSlotTypes slotType, ItemDataSO* itemData);
  void HideWeaponPreview();
  void ShowPreviewOutfit(OutfitTypes outfitType, OutfitDataSO* itemData);
  Object* GetCurrentOutfitByType(OutfitTypes outfitType) const;  // the model that he wears, or null

  static void Describe(Type<PlayerPreview>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  static int GetWeaponPreviewIndex(EquipmentSlotTypes slotType);  // -1: none
  void SetShowing(bool isShowing);  // a stock behind his shoulder would seem to float, so his back is empty meanwhile
  int GetOutfitPreviewIndex(OutfitTypes outfitType) const;
  Weapon* GetWeaponFromSlot(int slotIndex) const;
  void SetItemToSlot(int slotIndex, ItemDataSO* itemData);
  Routine UpdateLaterIE();
  Routine RotateIE(Quat end, float time);

  bool _isInitialized = false;
  RoutineHandle _rotation;
};
