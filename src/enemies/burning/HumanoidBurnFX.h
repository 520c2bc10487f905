#pragma once

#include "Common.h"

class Humanoid;
class IgnitionHandler;
namespace engine {
class ParticleEffect;
}

// Shows flames on a humanoid while he burns.
class HumanoidBurnFX : public Component {
 public:
  Ref<Humanoid> Target;
  Ref<IgnitionHandler> Ignition;
  Ref<engine::ParticleEffect> Particles;  // they move to his spine

  void Play();
  void Stop();

  static void Describe(Type<HumanoidBurnFX>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
};
