#pragma once

#include "characters/humanoid/HumanoidInput.h"

class Humanoid;
class HumanoidBotVoice;

// The enemy soldier that a state machine drives. Stands beside his Humanoid.
class HumanoidBot : public Component {
 public:
  Ref<Humanoid> Controlled;
  Ref<HumanoidBotVoice> VoiceModule;

  static void Describe(Type<HumanoidBot>& type);
};

// Marks a humanoid whose wishes a bot writes.
class BotInput : public HumanoidInput {
 public:
  static void Describe(Type<BotInput>& type) { type.Base<HumanoidInput>(); }
};

// The helmet that is part of a bot's model.
class HBot_Helmet : public Component {
 public:
  Ref<HumanoidBot> Owner;

  static void Describe(Type<HBot_Helmet>& type) { type.Field("Owner", &HBot_Helmet::Owner); }
};
