#pragma once

#include "Common.h"

// The lines of a bot's voice. Each occasion has one bag for all who share the voice, so that two in a row never say the
// same.
class BotVoiceProfileSO : public DataAsset {
 public:
  using Clips = std::vector<Ref<AudioClip>>;

  std::string Name;
  Clips CombatStart, Combat, Reload, Tease, Death;

  bool CombatStartExist() const { return !CombatStart.empty(); }
  bool CombatExist() const { return !Combat.empty(); }
  bool ReloadExist() const { return !Reload.empty(); }
  bool TeaseExist() const { return !Tease.empty(); }
  bool DeathExist() const { return !Death.empty(); }
  Ref<AudioClip> GetCombatStart() const;
  Ref<AudioClip> GetCombat() const;
  Ref<AudioClip> GetReload() const;
  Ref<AudioClip> GetTease() const;
  Ref<AudioClip> GetDeath() const;
  // A line out of the bag, which is filled from the list when it is empty: none comes twice before all have come.
  static Ref<AudioClip> GetNextSound(const Clips& clips, Clips& bag);

  static void Describe(Type<BotVoiceProfileSO>& type);

 private:
  mutable Clips _combatStartBag, _combatBag, _reloadBag, _teaseBag, _deathBag;
};
