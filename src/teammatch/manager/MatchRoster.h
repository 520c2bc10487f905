#pragma once

#include "enemies/humanoidbot/HBotHandler.h"
#include "teammatch/manager/PVPConfig.h"
#include "teammatch/manager/PVPmanager.h"

struct BotEquipmentPreset;

// Fills the match with the computer's fighters, and replaces the dead.
class MatchRoster {
 public:
  explicit MatchRoster(PVPmanager& match) : _match(match) {}

  bool PrepareBotSpawnRoster();  // these two log what is wrong, and then the match doesn't begin
  bool SpawnConfiguredBots(const PVPConfig* config);
  bool FailSpawning(const std::string& problem);

  const std::vector<Ref<PVPPlayerController>>& SpawnedBots() const { return _spawnedBots; }
  bool TryGetBotProfile(const PVPPlayerController* controller, PvpPlayerProfile& profile) const;

  float HealthGrowth() const;  // how many times their authored health the computer's fighters have, by the player's gun

  void QueueBotRespawn(PVPPlayerController* character);
  bool IsBotRespawnPending(Ref<PVPPlayerController> character) const;
  void TickBotRespawns();

 private:
  friend struct MatchTest;  // tests/teammatch
  using Participant = PVPmanager::Participant;

  struct BotSpawnSlot {
    int Team = -1;   // -1: no teams
    int Number = 0;  // within the team, from 1
    bool Ally = false;
  };
  struct BotSpawn {  // how one of the computer's fighters was made
    PVPmanager::Participant Participant;
    Ref<HBotHandler> Prefab;
    PvpPlayerProfile Profile;
    HBotEquipmentData Equipment;
    Ref<Object> Point;
    double RespawnAt = INFINITY;  // Clock::Real()
  };

  bool TryBuildBotSpawnPlan(std::vector<BotSpawnSlot>& plan);
  int LimitParticipantsToSpawnCapacity(const std::vector<Ref<Object>>& pool, int requested, const std::string& label);
  PVPPlayerController* CreateBot(const BotSpawn& spawn);
  void GrowWithPlayer(HumanoidBot& bot) const;
  void ActivateBot(PVPPlayerController* controller, const Object* spawn);
  void CancelBotSpawning();
  static int PickBotEquipmentIndex(int count, int previous);
  PvpPlayerProfile CreatePresetProfile(const BotEquipmentPreset& preset, const BotSpawnSlot& slot) const;
  void TellApart(PvpPlayerProfile& profile, const std::vector<Participant>& roster) const;
  bool ValidateSpawnPrefab(const HBotHandler* prefab, const char* label);
  bool ValidateEquipmentPreset(const BotEquipmentPreset& preset);

  PVPmanager& _match;
  std::vector<Ref<PVPPlayerController>> _spawnedBots;  // in the order of their making
  FighterMap<BotSpawn> _botSpawns;
  Ref<Object> _spawnedBotsRoot, _botSpawnStaging;
};
