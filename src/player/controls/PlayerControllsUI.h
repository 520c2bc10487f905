#pragma once

#include "core/damage/DamageData.h"
#include "player/controls/AimStick.h"
#include "player/controls/PlayerReloading.h"
#include "player/controls/PlayerThrow.h"

class AxisRotator;
class CrosshairHitIndicator;
class CrosshairView;
class ItemDataSO;
class PlayerLoadoutView;
class WayPoint;
class Weapon;
namespace engine {
class Button;
}
namespace Vask::UISystem {
class UIScreenView;
}

// Plays the soldier by what fingers do; nobody else writes his wishes. The fire button is also the stick by which he
// aims: while it is held he leans out and fires. Lifting it throws what he holds, and a rocket leaves then. Nothing
// happens before Initialize.
class PlayerControllsUI : public Component, public AimStick {
 public:
  Ref<Vask::UISystem::UIScreenView> ControllsScreen;      // holds the controls; this component stands above it
  Ref<CrosshairView> CurrentCrosshair, DefaultCrosshair;  // the one in use; that of weapons without their own
  Ref<CrosshairHitIndicator> HitIndicator;
  Ref<engine::Button> ReloadButton;  // unused
  float lateShootingTime = 1;        // seconds of fire after something that takes damage was seen under the crosshair
  Ref<PlayerLoadoutView> LoadoutView;
  SceneEvent<bool> ShootingInputEvent;  // the fire button went down, or up

  void Initialize(PlayerHumanoid* player);  // throws the second time, and without a player
  bool IsInitialized() const { return _isInitialized; }

  // Either lets go of the fire button; a finger that stays on it presses it anew once they are on again. While they are
  // off, nothing is reloaded by itself.
  void Activate();
  void Deactivate();
  bool ControlsEnabled() const { return IsAimOn(); }
  void ResetControlls();  // as if the finger were lifted

  void DownShootButton();
  void UpShootButton();  // where the screen was touched last
  // Over the slot bar's cancel button, in a pause and once the level has ended it calls the throw off. A pixel.
  void UpShootButtonAt(Vec2 point);
  void SetShootingInput(bool value);
  void DownReload();
  void DownReloadOfSlot(int slot);       // of the weapon in his hands, or a low one that he is still drawing
  void OnItemUse(ItemDataSO* itemData);  // heals by its "Health", if he has one and needs it

  bool AutoReloadEnabled() const { return _autoReloadEnabled; }
  void SetAutoReloadEnabled(bool enabled) { _autoReloadEnabled = enabled; }

  static void Describe(Type<PlayerControllsUI>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnAppPause(bool paused) override;

 private:
  void UpdateCombatInput();
  void UpdateLateThrow();
  void UpdateThrowAiming();
  void LetGo();
  void FireRocket();

  void OnCancelThrow();
  void OnSetOut();
  void OnLastSteps(WayPoint*);
  void OnEquipChanged(int slot);
  void OnWeaponHit(Weapon* weapon, std::string shooter, DamageData damage);
  void OnReloadStarted();
  void OnReloadEnded();

  Ref<AxisRotator> _reloadButtonAnimation;  // authored, may be none: turns during a reload
  bool _autoReloadEnabled = true;           // authored

  bool _isInitialized = false;
  PlayerReloading _reloading;
  PlayerThrow _throw;
  Ref<Weapon> _selectedWeapon;
  double _lastTimeWhenDamageableAtCrosshair = -INFINITY;  // game time
};
