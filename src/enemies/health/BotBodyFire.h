#pragma once

#include "core/control/RoutineSlot.h"
#include "core/damage/DamageData.h"

class SimpleBot;
namespace engine {
class AnimationClip;
class ParticleEffect;
}  // namespace engine

// Lets a SimpleBot catch fire when flames touch him for long enough. Where there are DeathAnimations he then gives up
// the fight, fires wildly for a second and falls.
class BotBodyFire : public Component {
 public:
  struct AnimationData {
    std::string Name;  // of a state that sends "End" when he is to die
    Ref<engine::AnimationClip> Clip;

    float Length() const;  // seconds
    static void Describe(Type<AnimationData>& type);
  };

  Ref<SimpleBot> Bot;
  Ref<engine::ParticleEffect> Particles;  // the flames; they move to his spine
  bool CanIgnition = true;
  float BurnTickInterval = 0.1f;  // seconds, as the next three
  float LethalFireContact = 3;    // in which touches of strength 1, one a tick, kill him
  float TimeToIgnite = 1.5f;
  float FireContactGraceWindowSec = 0.2f;  // for which a touch goes on counting
  float ExposureDecayPerSec = 0.6f;        // share of the way to catching fire that he cools off
  SceneEvent<> IgnitionEvent, BurnTick, BurnStopEvent;
  std::vector<AnimationData> DeathAnimations;
  int AfterDeathBurnTime = 2;  // seconds
  Ref<AudioSource> SoundSource;
  Ref<AudioClip> BurnAudio;

  void OnContact(const DamageData& damage);  // for the bot
  void Burn(float burnTime);                 // seconds from now on; below 0: until BurnStop
  void ForceBurn() { Burn(-1); }
  void BurnStop();
  bool IsBurning() const { return _isBurning; }
  float GetTickDamage(float maxHealth, float intensity) const;
  void OnAnimationEvent(std::string key);

  static void Describe(Type<BotBodyFire>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  void UpdateExposure();
  void UpdateBurning();
  void OnIgnition();
  void OnBurnStop();
  void OnDead(DamageData damage);
  Routine BurnToDeathIE();

  bool _isBurning = false, _contactBurnTriggered = false, _burnBotActionActive = true;
  float _fireExposure = 0;    // he catches fire at 1
  double _contactUntil = -1;  // game time
  float _burnTimer = 0, _endTime = 0;
  RoutineSlot _dying;
};
