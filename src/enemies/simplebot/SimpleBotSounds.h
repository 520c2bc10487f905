#pragma once

#include "core/control/RoutineSlot.h"
#include "core/damage/DamageData.h"
#include "enemies/common/BotVoiceProfileSO.h"

class SimpleBot;

// The voice of a SimpleBot: he shouts when he is roused, now and then in the fight, as he reloads, taunts and dies.
class SimpleBotSounds : public Component {
 public:
  Ref<SimpleBot> TargetBot;
  Ref<AudioSource> Source;
  std::vector<Ref<BotVoiceProfileSO>> VoiceProfiles;
  int SelectedProfileIndex = 0;  // drawn when he is created
  float TalkCooldown = 3;        // seconds
  // Percent; each passes when it is at least a number drawn from 0 to 99.
  float StartCombatProbability = 50, CombatProbability = 0, ReloadProbability = 0, DeathProbability = 0;
  float CombatDelayMin = 0, CombatDelayMax = 0;  // seconds between the chances of a shout in the fight
  double LastTimeTalked = 0;                     // game time

  BotVoiceProfileSO* GetSelectedProfile() const;  // null, with an error, when there is none
  bool CanTalk() const { return LastTimeTalked + TalkCooldown < Clock::Game(); }
  void Talk(Ref<AudioClip> clip);
  void CancelTalk();
  void OnCombatStart();  // a BotStartIdle beside his Humanoid calls it, and scenes may

  static void Describe(Type<SimpleBotSounds>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;

 private:
  void OnReload();
  void OnTease();
  void OnDeath(DamageData);
  Routine CombatIE();

  bool _shoutsInCombat = false;
  RoutineSlot _combat;
};
