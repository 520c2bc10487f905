/*
 * Hands out voice clips by chance without repeating one until its list is used up. Each kind of
 * line has a bag of its own, which GetNextSound empties and refills. The bags belong to the
 * profile, so bots that share one draw from the same bags.
 */
#include "enemies/common/BotVoiceProfileSO.h"

#include "engine/audio/AudioClip.h"

Ref<AudioClip> BotVoiceProfileSO::GetCombatStart() const { return GetNextSound(CombatStart, _combatStartBag); }
Ref<AudioClip> BotVoiceProfileSO::GetCombat() const { return GetNextSound(Combat, _combatBag); }
Ref<AudioClip> BotVoiceProfileSO::GetReload() const { return GetNextSound(Reload, _reloadBag); }
Ref<AudioClip> BotVoiceProfileSO::GetTease() const { return GetNextSound(Tease, _teaseBag); }
Ref<AudioClip> BotVoiceProfileSO::GetDeath() const { return GetNextSound(Death, _deathBag); }

Ref<AudioClip> BotVoiceProfileSO::GetNextSound(const Clips& clips, Clips& bag) {
  // An empty list gives null, so callers have to expect no clip.
  if (clips.empty()) return nullptr;
  // Of three clips each comes once in three calls, then the bag is filled again. The first of a
  // new round may be the last of the old one.
  if (bag.empty()) bag = clips;
  auto drawn = bag.begin() + Random::Range(0, int(bag.size()));
  // Copied out before the erase, which makes the iterator invalid.
  Ref<AudioClip> clip = *drawn;
  bag.erase(drawn);
  return clip;
}

void BotVoiceProfileSO::Describe(Type<BotVoiceProfileSO>& type) {
  type.Field("Name", &BotVoiceProfileSO::Name);
  type.Field("CombatStart", &BotVoiceProfileSO::CombatStart);
  type.Field("Combat", &BotVoiceProfileSO::Combat);
  type.Field("Reload", &BotVoiceProfileSO::Reload);
  type.Field("Tease", &BotVoiceProfileSO::Tease);
  type.Field("Death", &BotVoiceProfileSO::Death);
}
