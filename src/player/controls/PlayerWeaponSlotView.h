#pragma once

#include "player/controls/PlayerLoadoutSlotView.h"

class AmmoEntry;
class HumanoidWeaponsController;
class IWeaponReloadable;
class Weapon;
namespace engine {
class Text;
}

// What the slots of guns and grenades have in common: they follow the weapon in their slot and its reserve.
class PlayerAmmoSlotView : public PlayerLoadoutSlotView {
 public:
  void UpdateData() override;
  void ClearData() override;

  static void Describe(Type<PlayerAmmoSlotView>& type) { type.Base<PlayerLoadoutSlotView>(); }

 protected:
  void OnBind() override;
  void OnViewStateChanged() override { Redraw(); }
  void OnDestroy() override { BindAmmoEntry(nullptr); }

  virtual void DrawCount(int bullets, int magazine, const AmmoEntry* reserve) = 0;  // reserve may be null
  virtual void ClearCount() = 0;

 private:
  void BindAmmoEntry(std::shared_ptr<AmmoEntry> entry);
  void OnAmmoEntryChanged(Weapon* weapon, AmmoEntry* entry);
  void Redraw();

  Ref<HumanoidWeaponsController> _weaponsController;
  Ref<Weapon> _weapon;
  Ref<IWeaponReloadable> _reloadable;
  std::shared_ptr<AmmoEntry> _ammoEntry;
};

// A gun's slot: its picture, what is in its magazine and what is left besides.
class PlayerWeaponSlotView : public PlayerAmmoSlotView {
 public:
  static constexpr float LowMagazine = 0.3f;  // below this share it asks for a reload

  Ref<engine::Text> Bullets;
  Ref<Object> ReloadNotification;          // may be none
  std::string CounterZeroColorHEX = "3C";  // opacity of the zeros that count for nothing
  float DeselectedCounterAlpha = 0.2f;

  // Writes "05/60" as rich text, in the room that the text already has. A reserve below 0 is left out.
  void FormatAmmoCounter(int bullets, int magazine, int reserve, std::string& text) const;

  static void Describe(Type<PlayerWeaponSlotView>& type);

 protected:
  void DrawCount(int bullets, int magazine, const AmmoEntry* reserve) override;
  void ClearCount() override;
};

// A grenade's slot: its picture and how many there are. While one is aimed, a cancel button takes its place.
class PlayerGrenadeSlotView : public PlayerAmmoSlotView {
 public:
  Ref<engine::Text> CountView;
  Ref<engine::Button> CancelThrowButton;

  void SetThrowAiming(bool isAiming);
  bool IsPointerOverCancelThrowArea(Vec2 screenPoint) const;
  void VisualShow() override;
  void VisualHide() override;

  static void Describe(Type<PlayerGrenadeSlotView>& type);

 protected:
  void OnBind() override;
  void DrawCount(int bullets, int magazine, const AmmoEntry* reserve) override;
  void ClearCount() override;

 private:
  bool _isAiming = false, _filled = true;
};
