#pragma once

#include <optional>

#include "Common.h"

class AIDUsageTutorial;
class AttackTarget;
class BlastWarning;
class Bot_Boss_1;
class ConditionsController;
class ExplodingObject;
class HelicopterMover;
class Humanoid;
class LevelManager;
class NearbyWeaponsScanner;
class PlayerControllsUI;
class PlayerHumanoid;
class PlayerItemSlotView;
class PlayerLoadoutView;
class PVPPlayerUI;
class ScopeControllsScreen;
class SpecialOfferDialog_VideoReward;
class TutorialPointer;
class WayPoint;
class Weapon;
namespace Brakkel::LevelGenerator {
class Module;
}

// Plays the level that is open as a fair player would, with one finger: it reads the scene, and changes nothing in it.
// It holds on an enemy a moment after he has shown himself, drags the crosshair onto his head or ahead of him while he
// moves, lets go to reload and when two fire at once, heals when it is low, throws what it is made to hold, taps where
// a tutorial points, and answers offers. A launcher it lets go once the crosshair is on the enemy; behind a scope it
// drags, and then taps the fire button. It goes first for who is about to throw or launch, waits out the chief's
// bursts, and sends an attack drone at a crowd. It burns or shoots a barricade that a wave waits for, uses a
// flamethrower on what is in its reach, and injectors. It picks up a weapon that lies beside its cover. In a match it
// goes on when it sees nobody, changes its cover now and then, and when it is told to.
class Hand {
 public:
  enum class Styles {
    Fair,
    Clumsy,   // sees late, drags late, and aims beside every other time
    Lazy,     // never drags
    Reckless  // never lets go and never heals
  };
  static constexpr float Patience = 40;  // seconds at one stop; a match may take as long as it likes

  bool DeclinesOffers = false;  // else it takes them, by their video if there is one

  Hand(Styles style, int finger) : _style(style), _finger(finger) {}

  // Until the result screen is there. Throws a text when no level starts, and when it can't get past a stop: that names
  // the stop and a picture of it.
  Routine Fight();
  bool Won() const { return _won; }
  float LowestHealth() const { return _lowestHealth; }  // as a share of all
  float HealthLost() const { return _healthLost; }      // all wounds together, in such shares

 private:
  void Look();
  void LookAgain();
  void Notice(const Object& thing);
  void CheckPatience();
  Object* ToTap() const;
  Object* AnswerToOffer() const;
  Object* ThrownSlot() const;   // a drone's, or in a match a grenade's, when it is time for one
  Object* LooseWeapon() const;  // the button that picks one up
  Object* Order() const;        // the match's button that it is time for
  bool WantsToMove() const;     // in a match: it has fought here for long enough
  Routine Tap(Vec2 pixel);
  void Shoot();
  void Throw();
  void Launch();
  void Inject();
  Object* FlameSlot() const;           // the slot to tap, to take a flamethrower or to put it away
  const Object* AwaitedPlank() const;  // of a barricade: the one nearest to the crosshair, or null
  Routine Snipe(Ref<ScopeControllsScreen> scope);
  void Drag(Vec2 pixels);
  void Aim(Vec2 pixel);
  float Reaction() const;  // seconds from seeing to holding, and from seeing nobody to letting go
  bool WantsCover();
  AttackTarget* ShownEnemy() const;            // the one nearest to the crosshair, or null
  std::optional<Vec2> TemptingBarrel() const;  // one in plain view that would reach two, or the chief
  bool IsFighting(const Ref<Humanoid>& other) const;
  bool AnnouncesBlast(const AttackTarget& enemy) const;
  bool InSight(const AttackTarget& enemy) const;
  bool Sees(Vec3 point, const AttackTarget& enemy) const;  // a point of his
  ScopeControllsScreen* OpenScope() const;
  Vec2 PixelOf(const AttackTarget& enemy) const;
  Vec2 BestPixelOf(AttackTarget& enemy);
  Humanoid& Soldier() const;

  void Press(Vec2 pixel);
  void Hold(Vec2 pixel = {-1, -1});  // there, if it can drag on from there
  void Lift();

  Styles _style;
  int _finger;
  bool _won = false;
  float _lowestHealth = 1, _healthLost = 0, _health = 0;

  Ref<LevelManager> _level;
  Ref<PlayerHumanoid> _player;
  Ref<PlayerControllsUI> _controls;
  Ref<AIDUsageTutorial> _aidLesson;
  std::vector<Ref<Humanoid>> _soldiers;
  std::vector<Ref<HelicopterMover>> _helicopters;  // each has two guns
  std::vector<Ref<Weapon>> _machineGuns;           // of turrets and drones
  std::vector<Ref<BlastWarning>> _warnings;
  Ref<Bot_Boss_1> _boss;
  Ref<PlayerLoadoutView> _slots;
  Ref<NearbyWeaponsScanner> _loose;
  Ref<PVPPlayerUI> _orders;   // only in a match
  Ref<WayPoint> _matchCover;  // where it was last sent there,
  double _atCoverSince = 0;   // and when it was there
  std::vector<Ref<TutorialPointer>> _pointers;
  std::vector<Ref<ExplodingObject>> _barrels;
  std::vector<Ref<PlayerItemSlotView>> _kits;
  std::vector<Ref<ScopeControllsScreen>> _scopes;
  std::vector<Ref<ConditionsController>> _waves;
  Ref<SpecialOfferDialog_VideoReward> _offer;
  std::vector<Ref<Brakkel::LevelGenerator::Module>> _stops;

  std::optional<Vec2> _down;   // where the finger is
  Ref<AttackTarget> _watched;  // at whom it aims,
  Vec3 _watchedAt;             // and where he was last
  size_t _stop = 0;
  int64_t _births = -1;   // of components, when it last looked
  float _temptedFor = 0;  // seconds
  bool _threw = false;    // at this stop, or from this cover
  // Moments in real time.
  double _bossQuietAt = 0;
  double _stopSince = 0, _downSince = 0, _nobodyAt = 0, _somebodyAt = 0, _hidesUntil = 0, _tappedAt = -1;
  double _lookedAt = -1, _offerSince = 0;
};
