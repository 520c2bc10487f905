#pragma once

#include "teammatch/fighter/PVPPlayerController.h"

class AttackTarget;
class PlayerTargetSelector;
struct DamageData;

// Whom the player's fighter faces and aims at. The match turns him where he hides, to who hits him there or will come
// next, as far as that cover lets him; but his own aim goes first.
class PlayerPlacement {
 public:
  static constexpr float OwnStep = 1.5f;      // metres; he goes no further by himself
  static constexpr float MuchFarther = 1.5f;  // times as far is who gives way to a nearer one

  explicit PlayerPlacement(PVPPlayerController& fighter) : _fighter(fighter) {}

  bool CanPreparePlayerAutomaticPlacement() const;  // he hides and does nothing
  bool IsPlayerExposed() const;                     // he leans out, shoots, or is about to
  bool IsPlayerAttackTargetInsideAngles(const PVPNavigationResult& point, Vec3 targetPosition) const;
  bool CanAutomaticallyRepositionToTarget(PVPPlayerController* target);
  void ConfigurePlayerAttackFacing(PVPNavigationResult& result) const;
  void ConfigurePlayerFacingWindow(PVPNavigationResult& result, const engine::Pose& reference) const;

  // --- whom to face ---
  bool HasPendingPlayerArrivalScan() const { return !_fighter.IsBot() && _arrivalScanPending; }
  bool ConsumePlayerArrivalScan();  // true once after each arrival
  bool HandlesWeapons() const;      // changes them, or holds one to throw: a turn would put it away
  bool StaysAsHeIs() const;         // so he does, or watches his throw, or has just turned
  bool PrefersAnother(const PVPPlayerController& enemy);  // whom he sees or awaits
  void LookToGoal(bool hasArrived);  // told again and again while nobody is to be seen: he turns to his goal
  PVPNavigationResult TurnedTo(PVPPlayerController* enemy) const;  // his cover, to that one
  std::optional<PVPNavigationResult> TurnedToGoal() const;  // or to his next enemies; none when he looks there already

  // --- who is outside the picture ---
  void OnHit(const DamageData& hit);
  bool OnAimedAt(PVPPlayerController* enemy);    // who fires a moment later; true: he has only now been seen
  PVPPlayerController* Shooter() const;          // of the last seconds; null while he aims and sees that one
  bool IsFlanked() const { return _isFlanked; }  // his cover doesn't hide him from that one
  // To who hits him from there or, while he leans out and has nobody to fire at, to anybody whom he could hit. True: he
  // turns, as far as his cover lets him.
  bool TurnToUnseen();
  void FaceAsked(PVPPlayerController* shooter);             // a finger has chosen that one, who is outside the picture
  bool CanFace(PVPPlayerController* enemy) const;           // from his cover: a finger on the sign turns him there
  bool CouldFight(PVPPlayerController* enemy) const;        // if he turned to him
  bool CouldFightUnseen(PVPPlayerController* enemy) const;  // one outside the picture, if he turned to him
  PVPPlayerController* FindBeside(float side) const;  // of those, to whom the view would come next; -1 left, 1 right
  static bool IsInPicture(const PVPPlayerController& fighter);

  // --- his own aim ---
  PVPPlayerController* GetPlayerAimEngagementTarget();  // the enemy whom he aims at while he is exposed
  PVPPlayerController* Meant();                         // by his finger, also while he hides
  // Then his aim is led to no other: it leaves by itself who stays hidden.
  bool HasPlayerAimEngagement() { return GetPlayerAimEngagementTarget() != nullptr; }
  bool ShowsOrDucks(const PVPPlayerController& enemy);  // in the picture: a finger there means him
  bool Shows(const PVPPlayerController& enemy);         // and nothing solid is before him
  bool CanHitWhomHeAimsAt();                            // then nor is his view
  bool HoldsThrow() const;                              // or draws one
  bool RegisterPlayerAimIntent(PVPPlayerController* target);
  void ClearPlayerAimIntent() { _fighter.PlayerAimIntentTarget = nullptr; }
  void DirectPlayerCrosshair(AttackTarget* attackTarget);

  void BeginMove();  // he is sent somewhere
  void OnFrame();
  void Stop();  // he takes no further part

 private:
  bool CanTurn() const;
  const PlayerAttackAngles* GetPlayerAttackAngles(const PVPNavigationResult& point) const;
  const Object* WhereTheyComeFrom(Vec3 place) const;
  PVPNavigationResult Turned(Vec3 to) const;  // where he stands
  bool WatchesThrow() const;                  // a grenade of his hasn't gone off yet
  bool IsAtCover() const;                     // or takes the last steps to it: from then on he can be hit
  PVPPlayerController* FindShooter(const DamageData& hit) const;
  bool Remember(PVPPlayerController* shooter, bool isFlanked);
  bool HidesHimFrom(const PVPPlayerController& enemy) const;  // his cover, while he does
  PVPPlayerController* FindUnseen();  // to whom he should turn: while a finger has chosen his place, to nobody
  Vec3 WayTo(const PVPPlayerController& other) const {
    return (other.TacticalPosition() - _fighter.TacticalPosition()).Flat();
  }
  bool IsMuchNearer(const PVPPlayerController& one, const PVPPlayerController& other) const;
  bool KeepsTurned() const;  // he has just turned to him
  bool IsAsked();            // to face one, and no finger has meant another since
  bool SeesSomebody() const;
  bool IsBusyAiming();  // he leans out, and has had somebody to fight or has just begun to look for one
  bool AwaitsAnother(const PVPPlayerController& target);
  // Since he came here his crosshair is on one whom he sees, and whom he hasn't missed.
  bool ShowsAnother(const AttackTarget* enemy);
  PVPPlayerController* Chosen();  // by his aim
  PlayerTargetSelector* GetPlayerTargetSelector();

  PVPPlayerController& _fighter;
  bool _arrivalScanPending = false;
  double _aloneSince = 0, _aloneAt = 0;          // Clock::Game(): when LookToGoal was first and last told so
  Ref<PVPPlayerController> _shooter, _turnedTo;  // who has hit him or took aim at him here, and to whom he has turned
  Ref<PVPPlayerController> _fought, _asked;      // at whom he aimed last, and whom the player told him to face
  Ref<PVPPlayerController> _missed;              // for whom he has leaned out here in vain
  double _threatenedAt = 0, _turnedAt = 0, _leansOutSince = 0;  // Clock::Game()
  double _askedAt = -INFINITY;                                  // Clock::Game()
  double _sawSomebodyAt = 0;                                    // Clock::Game()
  bool _hasFought = false;                                      // since then
  bool _isFlanked = false, _hasHit = false;                     // by _shooter; and whether a bullet of his found him
  double _awaitsSince = 0, _awaitsAt = -INFINITY;  // Clock::Game(): when AwaitsAnother first and last found somebody
  Ref<PlayerTargetSelector> _targetSelector;
  Ref<Humanoid> _targetSelectorBody;
};
