#pragma once

#include "core/damage/DamageData.h"
#include "player/controls/AimPoint.h"
#include "player/controls/PlayerReloading.h"
#include "player/controls/PlayerThrow.h"

class AttackTarget;
class AxisRotator;
class CrosshairHitIndicator;
class CrosshairView;
class Humanoid;
class ItemDataSO;
class PlayerHumanoid;
class PlayerLoadoutView;
class PlayerTargetSelector;
class WayPoint;
class Weapon;
namespace engine {
class Button;
class Canvas;
struct Finger;
class RectTransform;
}  // namespace engine
namespace Vask::UISystem {
class UIScreenView;
}

// Plays the soldier by what fingers do; nobody else writes his wishes. While the fire button is held he leans out and
// fires. The crosshair stands on a point of the world: it follows the target that was chosen for him, or the finger
// once that drags. Who is near to where that leads is held: the crosshair stays on his head, or as far ahead of him
// while he runs as the finger leads, until that leads away from him, or he falls or hides. A press on an enemy means
// him, on his head that. One on a barrel, or a drag that ends near one, means that, if its blast would reach an enemy
// and not him. Empty weapons are reloaded, or changed for one that isn't; on his way he loads all that he carries.
// Nothing happens before Initialize.
class PlayerControllsUI : public Component {
 public:
  Ref<Vask::UISystem::UIScreenView> ControllsScreen;  // holds the controls; this component stands above it
  float CrosshairSensitivity = 1;                     // pixels of the crosshair for one of the finger
  float CrosshairDragThreshold = 0.075f;              // inches from the press, beyond which the finger aims
  float EdgeLeadRate = 0;                             // screen widths a second, by a finger at the glass's side
  float MinAimDistanceToTarget = 2;  // metres; what is nearer to his chest, he aims past, but for an enemy
  LayerMask AimIgnoredLayer{0};
  Ref<CrosshairView> CurrentCrosshair, DefaultCrosshair;  // the one in use; that of weapons without their own
  Ref<engine::RectTransform> CrosshairZone;               // a drag stays within it; shown while he can fight
  Ref<Object> CrosshairRoot;
  Ref<CrosshairHitIndicator> HitIndicator;
  Ref<engine::Button> ReloadButton;  // unused
  float lateShootingTime = 1;        // seconds of fire after something that takes damage was seen under the crosshair
  Ref<PlayerLoadoutView> LoadoutView;
  Ref<engine::RectTransform> AutoSelectTargetArea;  // around where the finger leads: a drag chooses the target in it
  SceneEvent<bool> ShootingInputEvent;              // the fire button went down, or up

  void Initialize(PlayerHumanoid* player);  // throws the second time, and without a player
  bool IsInitialized() const { return _isInitialized; }
  Humanoid* Player() const;  // both null before Initialize
  PlayerTargetSelector* TargetSelector() const;

  // Either lets go of the fire button; a finger that stays on it presses it anew once they are on again. While they are
  // off, nothing is reloaded by itself.
  void Activate();
  void Deactivate();
  bool ControlsEnabled() const { return _controlsEnabled; }
  void ResetControlls();  // as if the finger were lifted

  // --- what fingers do; points are pixels ---
  void DownShootButton();
  void UpShootButton();  // where the screen was touched last
  // Over the slot bar's cancel button, in a pause and once the level has ended it calls the throw off.
  void UpShootButtonAt(Vec2 point);
  void SetShootingInput(bool value);
  void InputAimDown(const engine::PointerEvent& pointer) { CrosshairControlDown(pointer); }
  void InputAimFrom(Vec2 point);   // by one that was down, and now aims
  void InputAimLeft(int pointer);  // by one that was lifted while another stays
  void InputAimDrag(const engine::PointerEvent& pointer);
  void InputAimUp(const engine::PointerEvent& pointer);
  bool Means(int pointer) const;     // it has come down on whom he aims at
  void Mean(AttackTarget* target);   // as if the finger that leads had come down on him
  void Point() { _pointed = true; }  // the same on a sign that stands for somebody: from there it goes on to a place
  bool IsDragging() const { return _aimInput; }
  float PointsAside(const engine::Finger& finger) const;  // -1, 1: it has come to the glass's edge, and to nobody there
  float LeadsAside() const;  // -1, 1: a finger has led as far as the glass goes, left or right, and to nobody there
  float LeadsBeyondView() const;  // the same, and the view follows no further
  bool IsLeading() const;         // and the finger has moved just now
  bool HoldsAimOn(const AttackTarget* target) const { return _aimInput && _held && _held == target; }
  void DownReload();
  void DownReloadOfSlot(int slot);       // of the weapon in his hands, or a low one that he is still drawing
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
  void UpdateTarget(bool canHit);  // what is at the crosshair
  void LetViewFollow(bool isReady);
  bool LeadOnAtEdge();
  bool SlidesAsHeComes(const engine::PointerEvent& pointer);
  void HoldHead();
  bool IsAtHisHead(Vec2 finger) const;
  void PointAtWhomItRestsOn();
  void PointAt(AttackTarget* below);
  bool TakesWhoIsBelow();
  void LeadTo(Vec2 pixel);
  void LeadFromHeart(Vec2 way);
  bool GoesOnFrom(Vec2 finger) const;
  bool ComesAfter(const AttackTarget& target) const;
  static Vec2 BackToFinger(Vec2 led, Vec2 finger, Vec2 move);
  bool FollowFinger(bool canHit);
  std::optional<Vec3> MeantExplosive(Vec2 led) const;
  bool Holds(Vec2 led) const;
  bool HoldAim();
  void UpdateLateThrow();
  void UpdateThrowAiming();

  void CrosshairControlDown(const engine::PointerEvent& pointer);
  void CrosshairControlDrag(const engine::PointerEvent& pointer);
  void AimAtThing(Vec3 middle);
  bool MeansWhoIsAt(Vec2 pixel, float heights, bool lately = false);
  void NoteLeap();
  void ForgetLeap();
  bool HasJustLeapt() const;
  bool HasJustCome() const;  // into his cover
  bool HasLed() const;       // the finger has led the crosshair away, and not only slipped
  bool HasOnlySlipped() const;
  void AimThrowAtTouch();
  void CenterCrosshair();
  void OnTeleport();
  void OnDestination();
  void OnSetOut();
  void OnLastSteps(WayPoint*);
  Vec2 HeartOfHeld() const;  // pixels
  Vec2 FingerPixel() const;  // where it leads

  void OnEquipChanged(int slot);
  void LetGo();
  void AimRocket();
  void OnCancelThrow();
  void OnWeaponHit(Weapon* weapon, std::string shooter, DamageData damage);
  void OnReloadStarted();
  void OnReloadEnded();

  Ref<AxisRotator> _reloadButtonAnimation;  // authored, may be none: turns during a reload
  bool _autoReloadEnabled = true;           // authored

  Ref<PlayerHumanoid> _player;
  PlayerReloading _reloading;
  PlayerThrow _throw;
  AimPoint _aim;
  Ref<engine::Canvas> _gameCanvasScaler;
  Ref<Weapon> _selectedWeapon;
  bool _isInitialized = false, _controlsEnabled = true;
  bool _shootingInput = false, _aimInput = false;  // the finger is down; it aims
  int _meansBy = -1;                               // the finger that came down on whom he aims at, or has led there
  double _lastTimeWhenDamageableAtCrosshair = -INFINITY;
  Vec3 _throwAside;            // metres from there to where he aims a grenade
  double _cameAt = -INFINITY;  // game time
  Vec2 _meantAt;               // pixels: where the finger came down, or led the crosshair to, to choose somebody
  Vec2 _aimStartDragPosition;  // or where the last drag ended
  Vec2 _ledFrom, _restedAt;    // where it began, and where the finger last rested
  bool _meansHead = false;     // that of whom it means: he holds it as soon as he can
  bool _pointed = false;       // it has meant one by lying on him
  double _restsAt = INFINITY, _slidesUntil = -INFINITY;  // game time
  bool _hasLedBefore = false;                            // the same drag, before another finger came or went
  Ref<const Object> _comesFor;                           // the barrel that the finger came down on while he still ran
  std::optional<Vec2> _touched;                          // pixels: where he shall aim a grenade, once he can
  int64_t _setsOffIn = 0;                                // the last frame in which a finger moved that doesn't aim yet
  bool _hitsExplosive = false;                           // where the finger leads, in the last frame
  double _flicksUntil = -INFINITY;                       // game time
  double _movedAt = 0;                                   // game time: of the finger that drags
  double _draggedAt = 0;                                 // game time; or when he last aimed at something
  Ref<AttackTarget> _held;                               // by a drag
  Ref<AttackTarget> _found;                              // by the automatic aim, before that drag
  bool _leadsUp = false;                                 // the finger, to his head
  Vec2 _ledOn;                                           // pixels from his heart to where the finger leads
  Ref<AttackTarget> _selected;                           // in the last frame
  Ref<AttackTarget> _leaptFrom;                          // when the automatic aim went on to another last
  double _leaptAt = -INFINITY;                           // Clock::Real(): he sees it in a pause, too
};
