#pragma once

#include "core/control/RoutineSlot.h"
#include "enemies/burning/IgnitionHandler.h"

class Humanoid;
class SimpleBot;
namespace engine {
class AnimationClip;
class ParticleEffect;
}  // namespace engine

// Lets a SimpleBot catch fire. Where there are DeathAnimations he then gives up the fight, fires wildly for a second
// and falls.
class BotBodyFire : public IgnitionHandler {
 public:
  struct AnimationData {
    std::string Name;  // of a state that sends "End" when he is to die
    Ref<engine::AnimationClip> Clip;

    float Length() const;  // seconds
    static void Describe(Type<AnimationData>& type);
  };

  Ref<SimpleBot> Bot;
  Ref<engine::ParticleEffect> Particles;  // the flames; they move to his spine
  std::vector<AnimationData> DeathAnimations;
  int AfterDeathBurnTime = 2;  // seconds
  Ref<AudioSource> SoundSource;
  Ref<AudioClip> BurnAudio;

  void ForceBurn() { Burn(-1); }
  void OnAnimationEvent(std::string key);

  // How either kind of bot burns: he fades to that state, fires for a second and drops his weapon.
  static Routine FlailIE(Ref<Humanoid> he, std::string state);

  static void Describe(Type<BotBodyFire>& type);

 protected:
  void OnCreate() override;

 private:
  void OnIgnition();
  void OnBurnStop();
  void OnDead(DamageData damage);

  bool _burnBotActionActive = true, _flails = false;
  RoutineSlot _dying;
};
