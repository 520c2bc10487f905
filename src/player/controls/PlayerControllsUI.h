#pragma once

#include "core/damage/DamageData.h"

class AxisRotator;
class CrosshairHitIndicator;
class CrosshairView;
class Humanoid;
class ItemDataSO;
class PlayerHumanoid;
class PlayerLoadoutView;
class PlayerTargetSelector;
class Weapon;
namespace engine {
class Button;
class Canvas;
class RectTransform;
}  // namespace engine
namespace Vask::UISystem {
class UIScreenView;
}

// Plays the soldier by what fingers do; nobody else writes his wishes. While the fire button is held he leans out and
// fires. The crosshair stands on a point of the world: it follows the target that was chosen for him, or the finger
// once that drags. Empty weapons are reloaded, or changed for one that isn't. Nothing happens before Initialize.
class PlayerControllsUI : public Component {
 public:
  Ref<Vask::UISystem::UIScreenView> ControllsScreen;  // holds the controls; this component stands above it
  float CrosshairSensitivity = 1;                     // pixels of the crosshair for one of the finger
  float CrosshairDragThreshold = 0.075f;              // inches from the press, beyond which the finger aims
  float MinAimDistanceToTarget = 2;                   // metres; what is nearer to his chest, he aims past
  LayerMask AimIgnoredLayer{0};
  Ref<CrosshairView> CurrentCrosshair, DefaultCrosshair;  // the one in use; that of weapons without their own
  Ref<engine::RectTransform> CrosshairZone;               // a drag stays within it; shown while he can fight
  Ref<Object> CrosshairRoot;
  Ref<CrosshairHitIndicator> HitIndicator;
  Ref<engine::Button> ReloadButton;  // unused
  float lateShootingTime = 1;        // seconds of fire after something that takes damage was seen under the crosshair
  Ref<PlayerLoadoutView> LoadoutView;
  Ref<engine::RectTransform> AutoSelectTargetArea;  // around the crosshair: a drag chooses the target in it
  SceneEvent<bool> ShootingInputEvent;              // the fire button went down, or up

  void Initialize(PlayerHumanoid* player);  // throws the second time, and without a player
  bool IsInitialized() const { return _isInitialized; }
  Humanoid* Player() const;  // both null before Initialize
  PlayerTargetSelector* TargetSelector() const;

  // Either lets go of the fire button; a finger that stays on it presses it anew once they are on again, unless he
  // holds what is thrown. While they are off, nothing is reloaded by itself.
  void Activate();
  void Deactivate();
  bool ControlsEnabled() const { return _controlsEnabled; }
  void ResetControlls();  // as if the finger were lifted

  // --- what fingers do; points are pixels ---
  void DownShootButton() { SetShootingInput(true); }
  void UpShootButton();  // where the screen was touched last
  // Over the slot bar's cancel button, in a pause and once the level has ended it calls the throw off.
  void UpShootButtonAt(Vec2 point);
  void SetShootingInput(bool value);
  void InputAimDown(const engine::PointerEvent& pointer);  // chooses whom or what it comes down on
  void InputAimDrag(const engine::PointerEvent& pointer);
  void InputAimUp(const engine::PointerEvent&) { _aimInput = false; }
  bool IsDragging() const { return _aimInput; }  // a finger aims
  void DownReload();
  void DownReloadOfSlot(int slot);       // only that of the weapon in his hands
  void OnItemUse(ItemDataSO* itemData);  // heals by its "Health", if he has one and needs it

  bool AutoReloadEnabled() const { return _autoReloadEnabled; }
  void SetAutoReloadEnabled(bool enabled) { _autoReloadEnabled = enabled; }

  Vec2 CrosshairPixel() const;
  void ResetCrosshairToCenter();
  // What lies under that pixel, or a point far away; never nearer to his chest than minAimDistance.
  Vec3 CalculateAimWorldTarget(Vec2 screenPoint, float minAimDistance) const;

  static void Describe(Type<PlayerControllsUI>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnAppPause(bool paused) override;

 private:
  void UpdateCrosshair();
  void UpdateCombatInput();
  void UpdateLookAt();
  void UpdateTarget();
  void EndIdleDrag(bool isOnTarget);
  void UpdateAutoReload();
  void UpdateAutoSwap();
  void UpdateThrowAiming();

  bool TryAimAt(Vec2 pixel);
  void CrosshairControlDown(const engine::PointerEvent& pointer);
  void CrosshairControlDrag(const engine::PointerEvent& pointer);
  void LeadCrosshairTo(Vec2 pixel);
  void MoveCrosshairToTargetUpdate(Vec3 point, bool eased);

  void OnEquipChanged(int slot);
  void OnDestination();
  void OnCancelThrow();
  void OnWeaponHit(Weapon* weapon, std::string shooter, DamageData damage);
  void OnReloadStarted();
  void OnReloadEnded();

  Ref<AxisRotator> _reloadButtonAnimation;  // authored, may be none: turns during a reload
  bool _autoReloadEnabled = true;           // authored

  Ref<PlayerHumanoid> _player;
  Ref<engine::Canvas> _gameCanvasScaler;
  Ref<Weapon> _selectedWeapon;
  bool _isInitialized = false, _controlsEnabled = true;
  bool _shootingInput = false, _aimInput = false;  // the finger is down; it aims
  double _lastTimeWhenDamageableAtCrosshair = -INFINITY;
  Vec3 _crosshairWorldPosition;
  Vec2 _aimStartDragPosition;  // pixels: where the finger came down or, while it aims, was when it last moved far
  Vec2 _aimDragPosition;       // and where it is
  double _restsSince = 0;      // game time: for so long it hasn't, and there was nothing to fire at
  int _mainSlotIndex = -1, _specialSlotIndex = -1;
};
