#pragma once

#include "enemies/common/BotVoiceProfileSO.h"

// Speaks a HumanoidBot's lines. His taunt calls Tease; the other occasions are bound in his template.
class HumanoidBotVoice : public Component {
 public:
  Ref<BotVoiceProfileSO> VoiceProfile;
  Ref<::AudioSource> AudioSource;
  float TalkCooldown = 3;  // seconds

  bool CanTalk() const { return _lastTalkTime + TalkCooldown < Clock::Game(); }
  void Talk(Ref<AudioClip> clip);
  void CancelTalk();
  void Tease();  // cuts short what he is saying; nothing when the profile has no taunt

  static void Describe(Type<HumanoidBotVoice>& type);

 private:
  double _lastTalkTime = 0;  // game time
};
