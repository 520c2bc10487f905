#pragma once

#include "teammatch/manager/PVPmanager.h"

class HumanoidBotHealth;
class PlayerHealth;
namespace engine {
class PhysicsMaterial;
}

// Who killed whom, the score, eliminated teams, and the player's return.
//
// One deadly shot goes like this, all within a frame: the victim's health tells of the damage, then of the death; then
// the game is told of the weapon's hit. So the last one damaged is who that weapon has killed.
class MatchDeaths {
 public:
  struct KillLogEntry {
    Ref<PVPPlayerController> Killer;  // may be none
    Ref<PVPPlayerController> Victim;
    std::string KillerName, VictimName;  // the killer's is empty when unknown
    bool Headshot = false;
    double Time = 0;  // Clock::Real() at the death
  };
  struct MatchStats {
    int Kills = 0, Deaths = 0;
    bool operator==(const MatchStats&) const = default;
  };
  struct MatchStatsEntry : MatchStats {
    Ref<PVPPlayerController> Character;
  };

  explicit MatchDeaths(PVPmanager& match) : _match(match) {}

  // --- the frame ---
  void Listen();  // to the game's hits; Clear ends it
  void BeginMatch();
  void RefreshDeathTracking();  // listens to the health of everybody who takes part
  void Publish();               // what this frame's shots have done
  void Clear();

  // --- the score ---
  Event<std::shared_ptr<const KillLogEntry>> KillLogged;
  const std::vector<std::shared_ptr<const KillLogEntry>>& KillLog() const { return _killLog; }
  MatchStats GetMatchStats(const PVPPlayerController* character) const;
  int MatchStatsVersion() const { return _matchStatsVersion; }  // grows with every kill and death that counts
  std::shared_ptr<MatchStatsEntry> GetOrCreateMatchStats(PVPPlayerController* character);
  void TransferMatchStats(Ref<PVPPlayerController> previous, PVPPlayerController* replacement);
  void AttributeGrenadeKills(const PVPGrenadeTracker& grenade);

  // --- the player's return ---
  bool CanRespawnPlayer() const;
  bool TryGetPlayerRespawnTime(float& secondsRemaining) const;

 private:
  friend struct MatchTest;  // tests/teammatch

  struct DeathBinding {  // what listens to one fighter's health
    Ref<PVPPlayerController> Character;
    Ref<HumanoidBotHealth> BotHealth;  // one of the two
    Ref<::PlayerHealth> PlayerHealth;
    int Damage = 0, Dead = 0;             // the listeners' numbers
    std::shared_ptr<KillLogEntry> Death;  // null while that one lives
  };

  void UnbindDeath(DeathBinding& binding);
  DeathBinding* FindDeathBinding(Ref<PVPPlayerController> fighter);
  void RecordDamage(Ref<PVPPlayerController> character, const DamageData& damage);
  void RecordDeath(Ref<PVPPlayerController> character, const DamageData& damage);
  void OnWeaponHitWithDamage(Weapon* weapon, std::string ownerId, DamageData damage);
  void OnWeaponHit(engine::PhysicsMaterial*);
  void OnExplosion(Vec3);
  void AttributeMatchKill(KillLogEntry& death, MatchStatsEntry& killer, const std::string& killerName);
  void PublishDeaths();

  void RecordTeamMemberDeath(PVPPlayerController* character);
  bool IsOutOfTheMatch(Ref<PVPPlayerController> member);  // dead, and won't come back
  void PublishTeamEliminations();

  void SchedulePlayerRespawn();
  void ClearPlayerRespawn();
  void PlayerRespawn();

  PVPmanager& _match;
  std::vector<std::shared_ptr<const KillLogEntry>> _killLog;
  std::vector<DeathBinding> _deathBindings;
  std::vector<std::shared_ptr<KillLogEntry>> _pendingDeaths, _pendingGrenadeDeaths;
  Ref<PVPPlayerController> _lastDamagedCharacter;
  int64_t _lastDamageFrame = -1;
  FighterMap<std::shared_ptr<MatchStatsEntry>> _matchStats;
  int _matchStatsVersion = 0;
  Ref<Humanoid> _respawningBody;
  std::optional<PVPmanager::Participant> _respawningParticipant;
  double _playerRespawnAt = 0;  // Clock::Real()
  FighterMap<Ref<Humanoid>> _confirmedTeamDeaths;
  std::vector<int> _eliminatedTeams;
  bool _teamDeathCheckPending = false;
};
