#pragma once

#include "characters/targets/AttackTargets.h"

namespace engine {
class Camera;
class RectTransform;
}  // namespace engine
class ExplodingObject;
class Humanoid;
class PlayerHumanoid;
class Weapon_Grenade;

// Chooses whom the player aims at; the controls drive it every frame. By itself it takes the nearest enemy on the
// screen, again and again, and while he leans out the one nearest to the crosshair whom he can hit, rather one who
// stands, unless another is much nearer to him; one that the player dragged to or fired at is kept while it is active.
// Either is left when it stays hidden or out of his gun's way while another can be hit, later for one away from the
// crosshair, and for one who is much nearer to him. One that a level named is kept anyhow.
class PlayerTargetSelector : public Component {
 public:
  Ref<AttackTarget> SelectedTarget;  // for others to read; may be none, or no longer active
  Ref<SelectableAttackTarget> SelectedSelectableTarget;
  bool AutoSelectUseNearFilter = true;  // at the crosshair the nearest counts; else the first that was switched on
  float TargetSelectorDiameter = 10, SelectNearThresholdDistance = 0.5f;  // unused
  LayerMask IgnoredLayer;                                                 // what the crosshair looks through
  // Seconds for which a chosen one may hide while another can be hit. Most look out again sooner, but not who runs on
  // behind a wall.
  float Patience = 1.1f;
  // Seconds for which he aims at one whom he can hit though somebody much nearer can be hit, too. Who is close by is
  // taken at once.
  float KeepsFar = INFINITY;
  // Seconds for which a finger may rest where there is nobody, until it is helped to another.
  float WaitsForSomebody = 1.2f;
  // While he hides it doesn't go on to whoever is a little nearer, and a finger that comes down just after it has gone
  // on means whom it showed before; after a kill it rests for a moment. For where enemies run about, and who is nearest
  // changes all the time.
  bool KeepsShown = false;

  void Init(PlayerHumanoid* player, engine::Camera* mainCamera, engine::RectTransform* autoSelectTargetArea);

  bool IsLocked() const { return SelectedSelectableTarget && SelectedSelectableTarget->AimLock; }
  bool IsNamed() const { return _isNamed && SelectedTarget; }  // by a level
  bool AutoAiming() const { return SelectedSelectableTarget && SelectedSelectableTarget->AutoAiming; }
  static bool IsRunning(const AttackTarget& target);  // a soldier on his way
  static Vec3 Run(const AttackTarget& runner);        // metres a second
  bool TryGetAutoAimPosition(Vec3& position) const;   // where the crosshair is drawn to; zero when nowhere
  // The same for a drag: his head, if he stands or the finger leads up to it.
  bool TryGetHeldPosition(Vec3& position, bool leadsUp) const;
  bool IsDamagableAtCrosshair(Vec2 screenPoint) const;  // pixels; once he aims, only what his gun reaches
  bool IsOutOfThrow(Vec2 screenPoint) const;  // the grenade that he aims won't hurt who shows there, nor anybody
  bool IsNearTarget(Vec2 screenPoint) const;  // the chosen one, whom he can hit: shots pass close by
  bool IsAtCrosshair(const AttackTarget* target) const;  // or where a finger leads it
  bool IsOnBody(const AttackTarget& target, Vec2 screenPoint) const;
  bool IsAtHead(const AttackTarget& target, Vec2 screenPoint, bool lately = false) const;  // or where that just was
  // The selected one: seconds for which he can't have been hit, and whether he hides so many pixels from there.
  double HiddenFor() const { return Clock::Game() - _inTheOpenAt; }
  bool HidesElsewhere(Vec2 screenPoint, float pixels) const;
  bool IsAwaited(const AttackTarget* target) const;   // he may look out again where the crosshair is
  bool IsThingAt(Vec2 screenPoint) const;             // something else that takes damage, and is no soldier
  const Object* ExplosiveAt(Vec2 screenPoint) const;  // its collider's, or null
  // The middle of one that shows there or so near by, or its upper part where that is hidden, unless an enemy is
  // nearer, or its blast would reach none, or him. isTouched: who has his finger on it means it though an enemy must
  // first come nearer.
  std::optional<Vec3> ExplosiveNear(Vec2 screenPoint, float pixels, bool isTouched = false) const;
  // The same of one that ExplosiveAt has found; none once it has been set off.
  std::optional<Vec3> MiddleIfWorthIt(const Object& struck, bool isTouched) const;
  bool IsLed() const { return _isLed; }                 // by a finger that drags
  bool CanBeHit(const AttackTarget* target) const;      // an enemy on the screen, nothing solid before where one aims
  bool ShowsOrDucks(const AttackTarget* target) const;  // the same, or he will show there once he looks out
  bool IsInReach(const AttackTarget* target) const;     // the same, and nothing before his gun either
  bool IsInTheOpen(Vec3 point) const;                   // he sees it, or would if he looked there
  bool CouldJustBeHit() const;                          // the selected one: he will look out again there

  // None of these changes the selection when it finds nobody.
  void AutoAimingUpdate(bool canHit = false);  // while the player doesn't drag; canHit: as the crosshair says
  bool SelectCloseTarget();                    // before that: leaves one far off for who is much nearer
  // While he does: an enemy who shows in the area and can be hit, if there is one; a throw goes to anybody there.
  bool SelectTargetAtCrosshair(bool rests = false);
  // As a finger comes down on one, or so near to where he is or, lately, was: until it is on the glass, he or the
  // camera has moved on. Until it is lifted or leads to another, he is left only while he hides.
  bool SelectTargetBelow(Vec2 screenPoint, float pixels, bool lately = false);
  Ref<AttackTarget> FindTargetBelow(Vec2 screenPoint, float pixels, bool lately = false) const;  // whom that would take
  // Whether the first one's body is nearer to that point, or less than so much farther.
  bool IsNearer(const AttackTarget& one, const AttackTarget& other, Vec2 screenPoint, float pixels) const;
  void Mean(AttackTarget* target);  // the same, for a finger on what stands for him
  void Watch();                     // for the first, every frame
  // As any finger comes down: the selected one counts as just chosen or, if there is one, who was it a moment ago.
  void BeginAiming(AttackTarget* former);
  bool IsMeant() const { return _meant && _meant == SelectedTarget; }
  bool HasMeantFallen();  // true once, while that finger is still down
  // A finger leads the aim, or means somebody. While it is down, and for some seconds after the last of that, the aim
  // goes by itself only to who is at the crosshair.
  void HoldPlace();
  bool HoldsPlace() const;
  void LeavePlace();  // he goes elsewhere
  void LetGo();       // it has been lifted

  void UserLockTarget() { _isManualTargetSelection = true; }  // keeps the selected one
  bool TrySelectTarget(AttackTarget* target);                 // any active one, and keeps it
  bool SuggestTarget(AttackTarget* target);                   // the same, until he hides while another can be hit
  void ClearTarget(AttackTarget* target);                     // if it is the selected one
  void LeaveTarget();  // the finger has led away from the selected one, unless a level named him

  static void Describe(Type<PlayerTargetSelector>& type);

 private:
  using PointFilter = std::function<bool(Vec3 point)>;
  struct Upright {  // pixels; of what has no head, both are one
    Vec2 Heart, Head;
    float Around;
    Vec2 NearestTo(Vec2 pixel) const;
    float From(Vec2 pixel) const;  // below 0 on him
    bool HasHeadAt(Vec2 pixel) const;
  };
  struct Gap {  // pixels
    float ToHeart = INFINITY, ToBody = INFINITY;
  };
  enum class Sight { None, Helmet, Body };  // what nothing solid hides
  struct Glimpse {                          // where one has just been
    Ref<AttackTarget> Who;
    Upright Body;
    Sight Shown;
    double At;  // Clock::Real()
  };

  bool SelectNearTarget(const AttackTargets::Filter& isValid);
  void SelectShootTarget(Ref<AttackTarget> target);
  void DeselectCurrentTarget();
  bool IsAutoAimable(const AttackTarget* target) const;
  bool IsInView(const AttackTarget* target) const;
  bool RunsBy(const AttackTarget& target) const;  // one who stands is chosen before him
  bool RunsOutOfView(const AttackTarget& target) const;
  float WayTo(const AttackTarget& target) const;  // metres
  bool IsMuchNearer(const AttackTarget& target, const AttackTarget& other) const;
  std::optional<Vec3> PointInReach(const AttackTarget& target) const;
  std::optional<Vec3> FreePoint(const AttackTarget& target, const PointFilter& isFree) const;
  static std::optional<Vec3> FreeHead(const Humanoid& soldier, const PointFilter& isFree);  // or only its crown
  bool HurtsOnlyThem(const ExplodingObject& explosive, bool soon) const;
  float PixelsToNearest(Vec2 screenPoint) const;  // enemy in view; infinite without one
  bool GunReaches(Vec3 point) const;
  const Weapon_Grenade* HeldGrenade() const;
  const Object* DamagableAt(Vec2 screenPoint, Vec3* point = nullptr) const;  // the collider's, or null
  const Object* WholeAt(Vec2 screenPoint) const;  // the soldier or the thing of which that is a part
  std::optional<Vec2> OnScreen(Vec3 point) const;
  std::optional<Upright> OnScreen(const AttackTarget& target) const;
  static Upright Soldier(Vec2 heart, Vec2 head);
  float PixelsAway(const AttackTarget& target) const;                 // from the crosshair
  float PixelsTo(Vec3 point, Vec2 from) const;                        // infinite behind the camera
  float PixelsToDucked(const AttackTarget& target, Vec2 from) const;  // where he will look out; infinite if he doesn't
  Sight SightOf(const AttackTarget& target) const;
  // The least, while he showed or at any time; lately: also where the player has seen him as his finger set off.
  Gap GapTo(const AttackTarget& target, Vec2 from, bool shown, bool lately) const;

  Ref<PlayerHumanoid> _player;
  Ref<engine::Camera> _mainCamera;
  Ref<engine::RectTransform> _autoSelectTargetArea;
  bool _isManualTargetSelection = false, _isLed = false;
  bool _isNamed = false;                     // by a level
  std::vector<Glimpse> _glimpses;            // in the order of time
  Ref<AttackTarget> _meant;                  // by the player's finger
  double _holdsPlaceSince = -INFINITY;       // game time
  double _selectedAt = 0, _inTheOpenAt = 0;  // game time; at the latter the selected one could last be hit
};
