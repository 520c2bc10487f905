#pragma once

#include "Common.h"

// The lines of a bot's voice.
class BotVoiceProfileSO : public DataAsset {
 public:
  using Clips = std::vector<Ref<AudioClip>>;

  std::string Name;
  Clips Tease;

  bool TeaseExist() const { return !Tease.empty(); }
  Ref<AudioClip> GetTease() const;
  // A line out of the bag, which is filled from the list when it is empty: none comes twice before all have come.
  static Ref<AudioClip> GetNextSound(const Clips& clips, Clips& bag);

  static void Describe(Type<BotVoiceProfileSO>& type);
};

// Speaks a bot's lines.
class HumanoidBotVoice : public Component {
 public:
  Ref<BotVoiceProfileSO> VoiceProfile;
  Ref<::AudioSource> AudioSource;

  void Tease();  // cuts short what he is saying, if he has a taunt to say

  static void Describe(Type<HumanoidBotVoice>& type);
};
