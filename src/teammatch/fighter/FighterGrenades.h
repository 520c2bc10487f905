#pragma once

#include "teammatch/fighter/PVPPlayerController.h"

class Weapon_BotGrenade;

// How a fighter of the computer's throws grenades, and how all fighters run from them.
class FighterGrenades {
 public:
  explicit FighterGrenades(PVPPlayerController& fighter) : _fighter(fighter) {}

  // --- throwing ---
  bool IsBotGrenadeSequenceActive() const;  // one is being thrown: neither place nor target change
  bool CanAttemptBotGrenadeThrow();
  Vec3 AimPosition() const { return _grenadeAimPosition; }  // of that throw
  void UpdateBotGrenadeSequence();
  void UpdateBotGrenadeUse();
  void ResetBotGrenadeSequence();

  // --- running from them ---
  void SetGrenadeWarning(PVPGrenadeTracker* grenade);  // it lies near; none: all is well
  bool HasGrenadeWarning() const;
  bool CanRequestGrenadeEscape() const;
  void Escape();
  void UpdateGrenadeEscape();

  void Begin() { _nextBotGrenadeAttempt = -1; }
  void CancelThrow();
  void Stop();  // the fighter takes no further part

 private:
  void BeginBotGrenadeSequence();
  void ScheduleBotGrenadeAttempt();
  void RestoreInterruptedBotGrenadeWeapon();
  void OnGrenadeEscapeReady(bool found, const PVPNavigationResult& result);
  void ForgetGrenadeCombatTarget();

  PVPPlayerController& _fighter;
  double _nextBotGrenadeAttempt = -1, _nextBotGrenadeCheck = 0, _nextGrenadeEscape = 0;  // Clock::Game()
  Ref<Weapon_BotGrenade> _grenadeInUse;
  double _grenadeSequenceProgress = 0;  // when it last came on
  Vec3 _grenadeAimPosition;
  bool _grenadeWasExposed = false, _grenadeReturnedToCover = false;
  Ref<PVPGrenadeTracker> _grenadeWarning, _lastEscapedGrenade;
};
