#pragma once

#include "teammatch/manager/MatchDeaths.h"

namespace engine {
class Rigidbody;
}

// Reports a grenade of the match to its manager: that it flies, where it came to rest, that it is gone. The manager
// puts it on a private copy of each grenade weapon's projectile, so that every thrown one brings it along.
class PVPGrenadeTracker : public Component {
 public:
  Ref<PVPmanager> OwnerManager;
  Ref<Weapon> SourceWeapon;
  Ref<PVPPlayerController> SourceCharacter;

  // As it was thrown: the statistics also outlive the thrower.
  std::shared_ptr<MatchDeaths::MatchStatsEntry> Thrower;
  std::string ThrowerName;
  Vec3 ThrowTarget;

  bool IsActive() const { return _isActive; }  // neither exploded nor gone
  bool HasLanded() const { return _hasLanded; }
  Vec3 DangerPosition() const { return _hasLanded ? _landingPosition : ThrowTarget; }
  void SampleLanding(float settle);                    // it has landed once it was slow for so many seconds
  bool ShouldReact(const PVPPlayerController* actor);  // decided once for each fighter; the player's always does

  static void Describe(Type<PVPGrenadeTracker>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnCollisionEnter(const engine::Collision& collision) override;

 private:
  friend struct MatchTest;  // tests/teammatch

  SceneEvent<>* ExplosionEvent() const;  // of its fuse, or else of the projectile
  void MarkLanded();
  void OnExploded();
  void Deactivate();

  bool _isActive = false, _hasLanded = false;
  Vec3 _landingPosition, _lastPosition;
  double _lastSampleTime = 0;
  float _stillDuration = 0;
  Ref<engine::Rigidbody> _body;
  FighterMap<bool> _reactions;
};
