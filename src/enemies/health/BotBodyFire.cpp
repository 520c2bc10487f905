/*
 * Gathers touches of fire into an exposure and sets the bot alight once that is full. OnContact
 * only notes until when a touch counts; OnFrame moves the exposure by it and then runs the
 * burning, which raises BurnTick at a fixed interval. Burn and BurnStop raise their events only
 * when the state changes, and the flames and the death act hang on those events. When the bot
 * dies, OnDead ends the act and may start a last, short fire.
 */
#include "enemies/health/BotBodyFire.h"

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
}

void BotBodyFire::OnFrame() {
  if (!_contactBurnTriggered) UpdateExposure();
  if (_isBurning) UpdateBurning();
}

// --- catching fire ---
float BotBodyFire::GetTickDamage(float maxHealth, float intensity) const {
  // At 100 health, 3 seconds and ticks of 0.1 seconds, strength 1 costs 3.33 a tick, so 30 ticks
  // take it all. The floor of 0.01 keeps a LethalFireContact of 0 from dividing by zero.
  return BurnTickInterval * (maxHealth / std::max(LethalFireContact, 0.01f)) * intensity;
}

void BotBodyFire::OnContact(const DamageData& damage) {
  if (CanIgnition && damage.Type == DamageTypes::Fire && damage.Phase == DamageData::DamagePhase::Contact)
    _contactUntil = Clock::Game() + FireContactGraceWindowSec;
}

void BotBodyFire::UpdateExposure() {
  // The grace window keeps the exposure rising between touches. After it the exposure sinks by 0.6
  // a second, so 0.3 is gone in half a second.
  _fireExposure = Clock::Game() <= _contactUntil
                      ? engine::Advance(_fireExposure, Clock::GameStep(), TimeToIgnite)
                      : engine::MoveTowards(_fireExposure, 0, ExposureDecayPerSec * Clock::GameStep());
  if (_fireExposure < 1) return;
  // This is never set back: touches light him only once, and OnDead reads it to let the body burn
  // on.
  _contactBurnTriggered = true;
  if (Bot->IsAlive()) ForceBurn();  // the dead would burn for ever
}

// --- burning ---
void BotBodyFire::Burn(float burnTime) {
  // _endTime is the time left, not a moment. A call while he burns just replaces it, without a
  // second IgnitionEvent.
  _endTime = burnTime;
  if (!std::exchange(_isBurning, true)) IgnitionEvent.Raise();
}

void BotBodyFire::BurnStop() {
  if (std::exchange(_isBurning, false)) BurnStopEvent.Raise();
}

void BotBodyFire::UpdateBurning() {
  if (_endTime >= 0 && (_endTime -= Clock::GameStep()) <= 0) return BurnStop();
  // An interval of 0 would keep the loop below from ending.
  const float interval = std::max(BurnTickInterval, 0.001f);
  // A long frame is made up for: a step of 0.25 seconds at an interval of 0.1 gives two ticks and
  // leaves 0.05. _isBurning is asked each time because a listener may put the fire out.
  for (_burnTimer += Clock::GameStep(); _isBurning && _burnTimer >= interval;) {
    _burnTimer -= interval;
    BurnTick.Raise();
  }
}

void BotBodyFire::OnIgnition() {
  if (Particles) Particles->Play();
  if (_burnBotActionActive && !DeathAnimations.empty()) _dying.Start(this, BurnToDeathIE());
}

void BotBodyFire::OnBurnStop() {
  if (Particles) Particles->Stop();
}

// --- dying of it ---
Routine BotBodyFire::BurnToDeathIE() {
  Ref<Humanoid> he = Bot->Controlled;
  if (SoundSource && BurnAudio) SoundSource->PlayOneShot(BurnAudio);
  // OnIgnition has checked that the list is not empty.
  const AnimationData& death = DeathAnimations[size_t(Random::Range(0, int(DeathAnimations.size())))];
  he->Animation->GetAnimator()->SetLayerWeight(he->Body->AnimatorLayersConfig->HitIndex, 0);
  Bot->Stop();
  he->GoToIgnore = true;
  he->PrepareToCutscene();
  he->Animation->GetAnimator()->CrossFade(death.Name, 0.2f);
  he->Animation->EventsListener()->Event.Add(this, &BotBodyFire::OnAnimationEvent);
  he->Input->Shooting = true;
  co_await Seconds(1);
  he->Input->Shooting = false;
  he->EquipController->DropSelected({}, {});
}

void BotBodyFire::OnAnimationEvent(std::string key) {
  if (key == "End") Bot->ForceKill();
}

void BotBodyFire::OnDead(DamageData damage) {
  _dying.Stop();
  if (SoundSource) SoundSource->Stop();
  // Ending the old fire lets Burn below raise IgnitionEvent anew, which starts the flames again.
  BurnStop();
  // Must come before Burn, whose IgnitionEvent would otherwise start the death act on a dead bot.
  _burnBotActionActive = false;
  if (damage.Type == DamageTypes::Fire || _contactBurnTriggered) Burn(float(AfterDeathBurnTime));
}

float BotBodyFire::AnimationData::Length() const { return Clip ? Clip->Length : 0; }

void BotBodyFire::AnimationData::Describe(Type<AnimationData>& type) {
  type.Field("Name", &AnimationData::Name);
  type.Field("Clip", &AnimationData::Clip);
}

void BotBodyFire::Describe(Type<BotBodyFire>& type) {
  type.Field("Bot", &BotBodyFire::Bot);
  type.Field("Particles", &BotBodyFire::Particles);
  type.Field("CanIgnition", &BotBodyFire::CanIgnition);
  type.Field("BurnTickInterval", &BotBodyFire::BurnTickInterval);
  type.Field("LethalFireContact", &BotBodyFire::LethalFireContact);
  type.Field("TimeToIgnite", &BotBodyFire::TimeToIgnite);
  type.Field("FireContactGraceWindowSec", &BotBodyFire::FireContactGraceWindowSec);
  type.Field("ExposureDecayPerSec", &BotBodyFire::ExposureDecayPerSec);
  type.Field("IgnitionEvent", &BotBodyFire::IgnitionEvent);
  type.Field("BurnTick", &BotBodyFire::BurnTick);
  type.Field("BurnStopEvent", &BotBodyFire::BurnStopEvent);
  type.Field("DeathAnimations", &BotBodyFire::DeathAnimations);
  type.Field("AfterDeathBurnTime", &BotBodyFire::AfterDeathBurnTime);
  type.Field("SoundSource", &BotBodyFire::SoundSource);
  type.Field("BurnAudio", &BotBodyFire::BurnAudio);
  type.Operation("Burn", &BotBodyFire::Burn);
  type.Operation("ForceBurn", &BotBodyFire::ForceBurn);
  type.Operation("BurnStop", &BotBodyFire::BurnStop);
}
