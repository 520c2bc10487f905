#include "enemies/humanoidbot/HumanoidBotVoice.h"

#include "engine/audio/AudioSource.h"

Ref<AudioClip> BotVoiceProfileSO::GetTease() const {
  static Clips bag;  // of all profiles together
  return GetNextSound(Tease, bag);
}

Ref<AudioClip> BotVoiceProfileSO::GetNextSound(const Clips& clips, Clips& bag) {
  if (clips.empty()) return nullptr;
  if (bag.empty()) bag = clips;
  auto drawn = bag.begin() + Random::Range(0, int(bag.size()));
  Ref<AudioClip> clip = *drawn;
  bag.erase(drawn);
  return clip;
}

void HumanoidBotVoice::Tease() {
  if (!VoiceProfile || !VoiceProfile->TeaseExist()) return;
  AudioSource->Stop();
  AudioSource->PlayOneShot(VoiceProfile->GetTease());
}

void BotVoiceProfileSO::Describe(Type<BotVoiceProfileSO>& type) {
  type.Field("Name", &BotVoiceProfileSO::Name);
  type.Field("Tease", &BotVoiceProfileSO::Tease);
}

void HumanoidBotVoice::Describe(Type<HumanoidBotVoice>& type) {
  type.Field("VoiceProfile", &HumanoidBotVoice::VoiceProfile);
  type.Field("AudioSource", &HumanoidBotVoice::AudioSource);
  type.Operation("Tease", &HumanoidBotVoice::Tease);
}
