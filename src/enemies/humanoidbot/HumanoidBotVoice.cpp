#include "enemies/humanoidbot/HumanoidBotVoice.h"

#include "engine/audio/AudioSource.h"

void HumanoidBotVoice::Talk(Ref<AudioClip> clip) {
  if (!clip) return;
  _lastTalkTime = Clock::Game();
  AudioSource->PlayOneShot(clip);
}

void HumanoidBotVoice::CancelTalk() { AudioSource->Stop(); }

void HumanoidBotVoice::Interrupt(Ref<AudioClip> clip) {
  if (!clip) return;
  CancelTalk();
  Talk(clip);
}

void HumanoidBotVoice::Tease() {
  if (VoiceProfile) Interrupt(VoiceProfile->GetTease());
}

void HumanoidBotVoice::SayDeath() {
  if (VoiceProfile) Interrupt(VoiceProfile->GetDeath());
}

void HumanoidBotVoice::SayCombatStart() {
  if (VoiceProfile && CanTalk()) Talk(VoiceProfile->GetCombatStart());
}

void HumanoidBotVoice::SayReload() {
  if (VoiceProfile && CanTalk()) Talk(VoiceProfile->GetReload());
}

void HumanoidBotVoice::Describe(Type<HumanoidBotVoice>& type) {
  type.Field("VoiceProfile", &HumanoidBotVoice::VoiceProfile);
  type.Field("AudioSource", &HumanoidBotVoice::AudioSource);
  type.Field("TalkCooldown", &HumanoidBotVoice::TalkCooldown);
  type.Operation("Talk", &HumanoidBotVoice::Talk);
  type.Operation("CancelTalk", &HumanoidBotVoice::CancelTalk);
  type.Operation("Tease", &HumanoidBotVoice::Tease);
  type.Operation("SayDeath", &HumanoidBotVoice::SayDeath);
  type.Operation("SayCombatStart", &HumanoidBotVoice::SayCombatStart);
  type.Operation("SayReload", &HumanoidBotVoice::SayReload);
}
