#pragma once

#include "teammatch/manager/PVPmanager.h"

// The match's grenades: how many may be about, and whom each threatens. Each grenade weapon throws copies of a template
// of its own, which bears a PVPGrenadeTracker: so every thrown one reports here.
class MatchGrenades {
 public:
  enum class GrenadeThrowAdmission {
    Allowed = 0,
    ManagerUnavailable = 1,
    GloballyDisabled = 2,
    InvalidActor = 3,
    MissingWeapon = 4,
    AlreadyReserved = 5,
    ZeroCapacity = 6,
    Cooldown = 7,
    CapacityFull = 8
  };

  explicit MatchGrenades(PVPmanager& match) : _match(match) {}

  // --- how many ---
  bool TryReserveBotGrenadeThrow(PVPPlayerController* actor, Weapon* weapon, GrenadeThrowAdmission& admission);
  void ReleaseBotGrenadeThrow(const PVPPlayerController* actor);
  int ActiveGrenadeCount() const { return int(_grenades.size()); }
  int PendingGrenadeThrowCount() const { return int(_grenadeThrowReservations.size()); }
  float GrenadeThrowCooldownRemaining() const;

  // --- trackers ---
  void PrepareGrenadeWeapons(PVPPlayerController* actor);  // what is thrown reports here
  void ReleaseGrenadeWeapons(const PVPPlayerController* actor);
  void RegisterThrownGrenade(PVPGrenadeTracker* grenade);  // these three are for the trackers
  void UnregisterThrownGrenade(PVPGrenadeTracker* grenade);
  void NotifyGrenadeLanded(PVPGrenadeTracker* grenade);

  // --- whom they threaten ---
  void UpdateGrenadeThreats();
  void EvaluateGrenadesForCharacter(PVPPlayerController* actor);
  bool NeedsGrenadeCover(const PVPPlayerController* actor) const;
  bool IsGrenadeCombatSuppressed(const PVPPlayerController* actor) const;  // threatened, or fleeing
  bool IsPositionSafeFromGrenades(Vec3 position) const;
  void ClearGrenadeThreats();  // as the match's object goes: the weapons get their own projectiles back

 private:
  friend struct MatchTest;  // tests/teammatch

  struct GrenadeThrowReservation {
    Ref<PVPPlayerController> Character;
    Ref<::Weapon> Weapon;
  };
  struct GrenadeWeaponTemplate {
    Ref<::Weapon> Weapon;
    Ref<PVPPlayerController> Character;
    Ref<Component> Original, Template;  // the weapon's projectile before the match, and its private copy with a tracker
  };

  void RefreshGrenadeCapacity();
  void RestoreGrenadeTemplate(GrenadeWeaponTemplate& binding);

  PVPmanager& _match;
  std::vector<Ref<PVPGrenadeTracker>> _grenades;
  std::vector<GrenadeWeaponTemplate> _grenadeWeapons;
  std::vector<GrenadeThrowReservation> _grenadeThrowReservations;
  double _grenadeThrowsBlockedUntil = 0, _nextGrenadeLandingCheck = 0;  // Clock::Game()
  bool _grenadeCapacityReached = false, _clearingGrenades = false;
  Ref<Object> _grenadeTemplateRoot;
};
