#pragma once

#include "items/equipment/PlayerEquipmentData.h"

class ClothSkinDataSO;
class ItemDataSO;
class OutfitDataSO;
class PlayerPreview;
class PlayerPreviewController;
class Weapon;

// How the equipment screen's sections reach the soldier in the menu: what the camera frames, which way he faces, and
// what he tries on. Nothing here changes the saved loadout.
class EquipmentPreviewController : public Component {
 public:
  // Each moves the camera and turns him.
  void FocusFullbody();
  void FocusHead();
  void FocusBody();
  void FocusLegs();
  void FocusBoots();
  void FocusWeapon();
  void FocusWeaponSidearm();
  void FocusWeaponCharm();

  void ResetToLoadout();     // takes off whatever he has tried on
  void HideWeaponPreview();  // he stops showing his weapon
  void Clear();              // both of these, and the camera lets go of him
  void ShowWeaponSlot(int slotIndex);
  void PreviewWeaponItem(EquipmentSlotTypes slotType, ItemDataSO* itemData);
  void PreviewCharmItem(EquipmentSlotTypes slotType, ItemDataSO* itemData);
  void PreviewOutfitItem(OutfitDataSO* itemData);   // nothing for null
  void PreviewBodySkin(ClothSkinDataSO* itemData);  // nothing for null
  void ResetBodySkin();

  ::PlayerPreview* PlayerPreview() const;  // null once he is gone
  Object* GetPreviewTransform() const;
  Weapon* GetCurrentWeapon() const;                              // in his hands, or null
  Object* GetCurrentOutfitByType(OutfitTypes outfitType) const;  // the model that he wears, or null
  Event<>& UpdatedEvent() const;                                 // he was dressed anew

  static void Describe(Type<EquipmentPreviewController>& type);

 private:
  // Authored: his yaw in degrees for each framing, and the seconds that a turn takes.
  float _fullbodyAngle = -45, _weaponAngle = -65, _weaponSidearmAngle = -85, _charmAngle = -45;
  float _rotationDuration = 0.5f;
  Ref<PlayerPreviewController> _controller;
};
