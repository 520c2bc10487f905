#pragma once

#include "player/controls/AimPoint.h"

class AttackTarget;
class Humanoid;
class PlayerHumanoid;
class PlayerTargetSelector;
class PlayerThrow;
namespace engine {
struct Finger;
class RectTransform;
}  // namespace engine

// What a finger on the glass aims at. The crosshair follows the target that was chosen for him, or the finger once that
// drags. Who is near to where that leads is held: the crosshair stays on his head, or as far ahead of him while he runs
// as the finger leads, until that leads away from him, or he falls or hides. A press on an enemy means him, on his head
// that. One on a barrel, or a drag that ends near one, means that, if its blast would reach an enemy and not him. The
// controls derive from this; they say when a finger presses and when a frame begins.
class AimStick {
 public:
  float CrosshairSensitivity = 1;         // pixels of the crosshair for one of the finger
  float CrosshairDragThreshold = 0.075f;  // inches from the press, beyond which the finger aims
  float EdgeLeadRate = 0;                 // screen widths a second, by a finger at the glass's side
  float MinAimDistanceToTarget = 2;       // metres; what is nearer to his chest, he aims past, but for an enemy
  LayerMask AimIgnoredLayer{0};
  Ref<engine::RectTransform> CrosshairZone;  // a drag stays within it; shown while he can fight
  Ref<Object> CrosshairRoot;
  Ref<engine::RectTransform> AutoSelectTargetArea;  // around where the finger leads: a drag chooses the target in it

  Humanoid* Player() const;  // both null before the controls' Initialize
  PlayerTargetSelector* TargetSelector() const;

  // --- what fingers do; points are pixels ---
  void InputAimDown(const engine::PointerEvent& pointer);
  void InputAimFrom(int pointer, Vec2 point);  // by one that was down, and now aims
  void InputAimLeft(int pointer);              // by one that was lifted while another stays
  void InputAimDrag(const engine::PointerEvent& pointer);
  void InputAimUp(const engine::PointerEvent& pointer);
  void Mean(AttackTarget* target);   // as if the finger that leads had come down on him
  void Point() { _pointed = true; }  // the same on a sign that stands for somebody: from there it goes on to a place

  bool Means(int pointer) const;  // it has come down on whom he aims at
  bool IsDragging() const { return _aimInput; }
  float PointsAside(const engine::Finger& finger) const;  // -1, 1: it has come to the glass's edge, and to nobody there
  float LeadsAside() const;  // -1, 1: a finger has led as far as the glass goes, left or right, and to nobody there
  float LeadsBeyondView() const;  // the same, and the view follows no further
  bool IsLeading() const;         // and the finger has moved just now
  bool HoldsAimOn(const AttackTarget* target) const { return _aimInput && _held && _held == target; }

  Vec2 CrosshairPixel() const;
  void ResetCrosshairToCenter();
  // What lies under that pixel, or a point far away; never nearer to his chest than minAimDistance.
  Vec3 CalculateAimWorldTarget(Vec2 screenPoint, float minAimDistance) const;

 protected:
  void InitAim(PlayerHumanoid* player, const PlayerThrow* thrown);
  void SwitchAim(bool isOn) { _isOn = isOn; }  // off, no finger leads it
  bool IsAimOn() const { return _isOn; }
  void BeginPress();  // of any finger
  void EndPress();    // of the last one
  bool IsPressed() const { return _isPressed; }
  bool UpdateAim();  // every frame; true: something that takes damage is at the crosshair

  Vec3 AimOfRocket(float blastRadius) const;  // metres
  bool HasJustCome() const;                   // into his cover
  void LetGoOfView();
  void OnTeleport();
  void OnDestination();

 private:
  // What fingers do.
  void AimAtThing(Vec3 middle);
  bool MeansWhoIsAt(Vec2 pixel, float heights, bool lately = false);
  bool TakesWhoIsBeside(Vec2 finger);
  bool IsBesideHim(Vec2 finger) const;
  bool IsAtHisHead(Vec2 finger, bool lately = false) const;
  bool SlidesAsHeComes(const engine::PointerEvent& pointer);
  bool StaysWhereItTurns(const engine::PointerEvent& pointer);
  bool GoesOnFrom(Vec2 finger) const;
  static Vec2 BackToFinger(Vec2 led, Vec2 finger, Vec2 move);
  void LeadTo(Vec2 pixel);
  void LeadFromHeart(Vec2 way);
  bool HasLed() const;  // the finger has led the crosshair away, and not only slipped
  bool HasOnlySlipped() const;
  bool StaysAside(const engine::Finger& finger) const;

  // Every frame.
  void LookThere();
  void UpdateTarget(bool canHit);  // what is at the crosshair
  void AimThrowAtTouch();
  void TakeBarrel();
  void HoldHead();
  void PointAtWhomItRestsOn();
  bool ComesAfter(const AttackTarget& target) const;
  void PointAt(AttackTarget* below);
  bool TakesWhoIsBelow();
  void LetViewFollow(bool isReady);
  bool LeadOnAtEdge();
  bool FollowFinger(bool canHit);
  std::optional<Vec3> MeantExplosive(Vec2 led) const;
  bool Holds(Vec2 led) const;
  bool HoldAim();
  Vec2 HeartOfHeld() const;  // pixels
  Vec2 FingerPixel() const;  // where it leads
  void NoteLeap();
  void ForgetLeap();
  bool HasJustLeapt() const;
  void CenterCrosshair();

  Ref<PlayerHumanoid> _player;
  const PlayerThrow* _throw = nullptr;
  AimPoint _aim;
  Vec3 _throwAside;            // metres from there to where he aims a grenade
  double _cameAt = -INFINITY;  // game time
  bool _isOn = true;
  bool _isPressed = false, _aimInput = false;  // a finger is down; it aims

  // The finger that aims: pixels and game time.
  int _aimsBy = -1;
  Vec2 _fingerAt;              // where it came down, or its last drag ended
  Vec2 _ledFrom, _restedAt;    // where that drag began, and where it last rested
  Vec2 _cameFrom;              // where it came down, began to aim or, if it only leads, has led to somebody
  float _turnsTo = 0;          // -1, 1: the glass's side from which it has turned him to somebody there
  bool _hasLedBefore = false;  // the same drag, before another finger came or went
  double _movedAt = 0;
  double _draggedAt = 0;  // or when he last aimed at something
  double _restsAt = INFINITY, _slidesUntil = -INFINITY, _flicksUntil = -INFINITY;
  int64_t _setsOffIn = 0;  // the last frame in which one moved that doesn't aim yet

  // What it means.
  int _meansBy = -1;             // the finger that came down on whom he aims at, or has led there
  Vec2 _meantAt;                 // pixels: where it came down, or led the crosshair to, to choose somebody
  bool _meansHead = false;       // that of whom it means: he holds it as soon as he can
  bool _pointed = false;         // it means whom it lies on, not whom it leads the crosshair to
  Ref<const Object> _comesFor;   // the barrel that it came down on before that was worth a shot, or he could fire one
  std::optional<Vec2> _touched;  // pixels: where he shall aim a grenade, once he can

  // Whom it leads to.
  Ref<AttackTarget> _held;      // by a drag
  Ref<AttackTarget> _found;     // by the automatic aim, before that drag
  bool _leadsUp = false;        // to his head
  Vec2 _ledOn;                  // pixels from his heart to where the finger leads
  bool _hitsExplosive = false;  // there, in the last frame

  // Whom the automatic aim chose.
  Ref<AttackTarget> _selected;   // in the last frame
  Ref<AttackTarget> _leaptFrom;  // when it went on to another last
  double _leaptAt = -INFINITY;   // Clock::Real(): he sees it in a pause, too
};
