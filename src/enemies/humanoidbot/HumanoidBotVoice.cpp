/*
 * Plays a bot's voice clips through one audio source and notes when the last began, which is what
 * CanTalk measures its cooldown from.
 */
#include "enemies/humanoidbot/HumanoidBotVoice.h"

#include "engine/audio/AudioSource.h"

void HumanoidBotVoice::Talk(Ref<AudioClip> clip) {
  // Talk doesn't ask CanTalk: with a cooldown of 3, a line begun at 10 makes that false through
  // 13.
  _lastTalkTime = Clock::Game();
  AudioSource->PlayOneShot(clip);
}

void HumanoidBotVoice::CancelTalk() { AudioSource->Stop(); }

void HumanoidBotVoice::Tease() {
  if (!VoiceProfile || !VoiceProfile->TeaseExist()) return;
  CancelTalk();
  Talk(VoiceProfile->GetTease());
}

void HumanoidBotVoice::Describe(Type<HumanoidBotVoice>& type) {
  type.Field("VoiceProfile", &HumanoidBotVoice::VoiceProfile);
  type.Field("AudioSource", &HumanoidBotVoice::AudioSource);
  type.Field("TalkCooldown", &HumanoidBotVoice::TalkCooldown);
  type.Operation("Talk", &HumanoidBotVoice::Talk);
  type.Operation("CancelTalk", &HumanoidBotVoice::CancelTalk);
  type.Operation("Tease", &HumanoidBotVoice::Tease);
}
