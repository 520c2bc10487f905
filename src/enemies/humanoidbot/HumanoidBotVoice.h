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

  // Each does nothing when the profile has no such line. The first two cut short what he is saying,
  void Tease();
  void SayDeath();
  // and these are left out unless he CanTalk.
  void SayCombatStart();
  void SayReload();

  static void Describe(Type<HumanoidBotVoice>& type);

 private:
  void Interrupt(Ref<AudioClip> clip);

  double _lastTalkTime = 0;  // game time
};
