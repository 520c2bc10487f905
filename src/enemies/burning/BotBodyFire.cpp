/*
 * Joins a bot's life to the fire that IgnitionHandler keeps. Ignition starts the flames and, where
 * there are death animations, a routine that makes him flail; the animation's "End" event then
 * kills him. His death, from whatever cause, comes back through DeadEvent, which ends that routine
 * and may light the body once more for a short while.
 */
#include "enemies/burning/BotBodyFire.h"

#include "characters/animation/AnimatorEventsListener.h"
#include "characters/humanoid/HumanoidParts.h"
#include "enemies/simplebot/SimpleBot.h"
#include "engine/animation/AnimationClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/renderers/ParticleEffect.h"

void BotBodyFire::OnCreate() {
  if (Particles) Particles->Self()->SetParent(Bot->Controlled->Body->SpineMid.Get(), false);
  Bot->DeadEvent.Add(this, &BotBodyFire::OnDead);
  IgnitionEvent.Add(this, &BotBodyFire::OnIgnition);
  BurnStopEvent.Add(this, &BotBodyFire::OnBurnStop);
  // Without death animations he never flails, so there is no "End" to wait for; he goes on
  // fighting in flames.
  if (!DeathAnimations.empty()) Bot->Controlled->Body->EventsListener->Event.Add(this, &BotBodyFire::OnAnimationEvent);
}

void BotBodyFire::OnIgnition() {
  if (Particles) Particles->Play();
  // Off once he is dead, so that a burning corpse gets its flames but no second performance.
  if (!_burnBotActionActive || DeathAnimations.empty()) return;
  Humanoid* he = Bot->Controlled.Get();
  if (SoundSource && BurnAudio) SoundSource->PlayOneShot(BurnAudio);
  const AnimationData& death = DeathAnimations[size_t(Random::Range(0, int(DeathAnimations.size())))];
  Bot->Stop();
  he->GoToIgnore = true;
  _flails = true;
  // Kept in a slot so that OnDead can cut it short when something else kills him first.
  _dying.Start(this, FlailIE(he, death.Name));
}

void BotBodyFire::OnBurnStop() {
  if (Particles) Particles->Stop();
}

Routine BotBodyFire::FlailIE(Ref<Humanoid> he, std::string state) {
  // With its weight at 0 the hit layer no longer blends over the state that is faded in below.
  he->Animation->GetAnimator()->SetLayerWeight(he->Body->AnimatorLayersConfig->HitIndex, 0);
  he->PrepareToCutscene();
  he->Animation->GetAnimator()->CrossFade(state, 0.2f);
  he->CombatController->FireBlindly();
  he->Input->Shooting = true;
  co_await Seconds(1);
  he->Input->Shooting = false;
  he->EquipController->DropSelected({}, {});
}

void BotBodyFire::OnAnimationEvent(std::string key) {
  // The flag keeps an "End" sent by some other animation from killing a bot who isn't flailing.
  if (_flails && key == "End") Bot->ForceKill();
}

void BotBodyFire::OnDead(DamageData damage) {
  _dying.Stop();
  if (SoundSource) SoundSource->Stop();
  // Has to come before the Burn below, which raises IgnitionEvent only when nothing burns yet. The
  // other way round, the last fire would be put out at once.
  BurnStop();
  IgnoreContact();  // the dead would burn for ever
  _burnBotActionActive = false;
  // _contactBurnTriggered is never reset, so a bot who once caught fire by touch burns again even
  // if a bullet killed him. Burn counts the time down and stops the flames by itself; a negative
  // AfterDeathBurnTime would burn on without end.
  if (damage.Type == DamageTypes::Fire || _contactBurnTriggered) Burn(float(AfterDeathBurnTime));
}

float BotBodyFire::AnimationData::Length() const { return Clip ? Clip->Length : 0; }

void BotBodyFire::AnimationData::Describe(Type<AnimationData>& type) {
  type.Field("Name", &AnimationData::Name);
  type.Field("Clip", &AnimationData::Clip);
}

void BotBodyFire::Describe(Type<BotBodyFire>& type) {
  type.Base<IgnitionHandler>();
  type.Field("Bot", &BotBodyFire::Bot);
  type.Field("Particles", &BotBodyFire::Particles);
  type.Field("DeathAnimations", &BotBodyFire::DeathAnimations);
  type.Field("AfterDeathBurnTime", &BotBodyFire::AfterDeathBurnTime);
  type.Field("SoundSource", &BotBodyFire::SoundSource);
  type.Field("BurnAudio", &BotBodyFire::BurnAudio);
  type.Operation("ForceBurn", &BotBodyFire::ForceBurn);
}
