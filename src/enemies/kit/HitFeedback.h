#pragma once

#include "core/damage/DamageData.h"

class Humanoid;
namespace engine {
class ParticleEffect;
class Renderer;
}  // namespace engine

// Makes a hit on an enemy plain in its own frame: he lights up and is jolted, before his animation has begun to flinch.
// A headshot and a kill each have a light and a burst of their own, and the dead turn dull, so that the living stand
// out. Bind his DamageEvent to OnHit.
class HitFeedback : public Component {
 public:
  Ref<Humanoid> Owner;
  std::vector<Ref<engine::Renderer>> Renderers;  // each with one material
  Ref<Material> HitLook, HeadshotLook, KillLook, DeadLook;
  Ref<engine::ParticleEffect> HeadshotBurst, KillBurst;  // are moved to the part that was hit; each may be none
  float FlashTime = 0.05f, KillFlashTime = 0.14f;        // seconds
  float FallTime = 1.2f;                                 // seconds from his death until he turns dull
  float JoltAngle = 11;                                  // degrees by which he is thrown back; his head twice as far
  float JoltTime = 0.2f;                                 // seconds

  void OnHit(DamageData damage);

  static void Describe(Type<HitFeedback>& type);

 protected:
  void OnCreate() override { _ownLooks.resize(Renderers.size()); }
  void OnLateFrame() override;

 private:
  void Show(Material* look);
  void KeepOwnLooks();
  void ShowOwnLooks();
  void Jolt();

  std::vector<Ref<Material>> _ownLooks;                // what each renderer showed before he lit up
  float _flashLeft = 0, _fallLeft = 0, _joltLeft = 0;  // seconds
  Vec3 _joltAxis;
  bool _inHead = false;
};
