/*
 * Moves the particles to the humanoid's spine once, then lets the ignition handler's two events
 * start and stop them. It listens only while enabled and keeps no state of its own, so Play and
 * Stop can also be called from a scene.
 */
#include "enemies/burning/HumanoidBurnFX.h"

#include "characters/humanoid/Humanoid.h"
#include "characters/rig/HumanoidBody.h"
#include "enemies/burning/IgnitionHandler.h"
#include "engine/render/renderers/ParticleEffect.h"

void HumanoidBurnFX::OnCreate() {
  Particles->Self()->SetParent(Target->Body->SpineMid.Get(), false);
  // Clears the authored offset, so the flames sit right at the spine.
  Particles->Self()->SetLocal({});
}

void HumanoidBurnFX::OnEnable() {
  Ignition->IgnitionEvent.Add(this, &HumanoidBurnFX::Play);
  Ignition->BurnStopEvent.Add(this, &HumanoidBurnFX::Stop);
}

void HumanoidBurnFX::OnDisable() {
  // The handler may be gone before this component, as when both are torn down together; then there
  // is nothing left to unhook.
  if (!Ignition) return;
  Ignition->IgnitionEvent.Remove(this, &HumanoidBurnFX::Play);
  Ignition->BurnStopEvent.Remove(this, &HumanoidBurnFX::Stop);
}

void HumanoidBurnFX::Play() { Particles->Play(); }
void HumanoidBurnFX::Stop() { Particles->Stop(); }

void HumanoidBurnFX::Describe(Type<HumanoidBurnFX>& type) {
  type.Field("Target", &HumanoidBurnFX::Target);
  type.Field("Ignition", &HumanoidBurnFX::Ignition);
  type.Field("Particles", &HumanoidBurnFX::Particles);
  type.Operation("Play", &HumanoidBurnFX::Play);
  type.Operation("Stop", &HumanoidBurnFX::Stop);
}
