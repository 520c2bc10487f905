/*
 * Runs the hull through two phases, split by its health. While it lives, each frame sways it round
 * its rest pose and spins the rotors; one strong enough blast sets its health to 0 and starts a
 * routine that blackens it, hands it to physics and, when it has burnt, reports the condition as
 * met. The frame's methods ask IsAlive to know which phase they are in. The smoke and the trigger
 * are components of their own: one plays an effect at the first collision that counts, the other
 * reports crossings of a radius.
 */
#include "enemies/vehicles/Helicopter.h"

#include <algorithm>

#include "core/events/GameEvents.h"
#include "enemies/vehicles/HelicopterMover.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/renderers/ParticleEffect.h"

using engine::MoveTowards;
using engine::Renderer;

namespace {

constexpr float ShruggedOff = 100;  // the heaviest blast that does nothing

// Starts from the renderer's present block, so that its other properties stay and only the main
// texture changes. DestroyIE and NameLooks both build the look here, so what is foretold matches
// what is set later.
engine::PropertyBlock Burnt(const Renderer& renderer, Texture* soot) {
  engine::PropertyBlock block = renderer.Block(0);
  block.Set("_MainTex", soot);
  return block;
}

}  // namespace

// --- Helicopter ---
void Helicopter::OnCreate() {
  _rest = Self()->Local();
  // The motor starts silent; its authored volume is kept as the level that Hover raises it to.
  if (MotorAudio) _audioVolume = std::exchange(MotorAudio->Volume, 0);
}

void Helicopter::OnFrame() {
  // A wreck must not hover: _rest is measured in the parent it had at creation, and BreakUp may
  // move it to another and gives it to physics.
  if (IsAlive()) Hover(Clock::GameStep());
  TurnRotors(Clock::GameStep());
}

void Helicopter::Hover(float step) {
  // The phases are radians: at 0.2 a second, one full rise and fall takes 2 pi / 0.2, about 31
  // seconds. Each pose is worked out from _rest and not from the last one, so errors don't add up.
  _altitudePhase += step * AltitudeChangeSpeed;
  _rollPhase += step * RollChangeSpeed;
  Self()->SetLocal({_rest.Position + Vec3::Up * (std::sin(_altitudePhase) * AltitudeRange),
                    _rest.Rotation * Quat::Euler(0, 0, std::sin(_rollPhase) * RollAndleRange), _rest.Scale});
  // At 0.25 a second, a volume of 1 is reached after 4 seconds.
  if (MotorAudio) MotorAudio->Volume = MoveTowards(MotorAudio->Volume, _audioVolume, 0.25f * step);
}

void Helicopter::TurnRotors(float step) {
  for (auto [rotor, axis] : {std::pair{Rotor, Vec3::Up}, {Rotor2, Vec3::Right}})
    if (rotor)
      rotor->SetLocalRotation((rotor->LocalRotation() * Quat::AngleAxis(RotorRPM * 360 * step, axis)).Normalized());
  for (const Ref<Renderer>& blades : {RotorView, Rotor2View})
    if (blades) blades->SetEnabled(!IsAlive());
  for (const Ref<Renderer>& blur : {RotorSpeedView, Rotor2SpeedView})
    if (blur) blur->SetEnabled(IsAlive());
  if (IsAlive()) return;
  // From 10 turns a second, losing 2 each second, the rotors stand still after 5 seconds; a motor
  // pitch of 1 takes just as long to fall to 0.
  RotorRPM = MoveTowards(RotorRPM, 0, 2 * step);
  if (MotorAudio) MotorAudio->Pitch = MoveTowards(MotorAudio->Pitch, 0, 0.2f * step);
}

DamageResult Helicopter::OnDamage(DamageData damage) {
  // A blast of exactly 100 is still rejected. A stronger one kills whatever health is left, and a
  // wreck rejects all that follows, so DestroyIE isn't started again.
  if (!IsAlive() || damage.Type != DamageTypes::Explosion || damage.Value <= ShruggedOff) return DamageResult::Rejected;
  _health = 0;
  GameEvents::RaiseActorDead(damage);
  StartRoutine(DestroyIE());
  return DamageResult::Applied;
}

Routine Helicopter::DestroyIE() {
  co_await NextFixedStep();
  DeadEvent.Raise();
  for (const Ref<Renderer>& renderer : Renderers)
    if (renderer) renderer->SetBlock(Burnt(*renderer, DestroyedTexture.Get()), 0);
  if (OnDestroyObject) OnDestroyObject->SetActive(true);
  co_await NextFrame();
  BreakUp();
  co_await Seconds(BurningTime);
  EndBurningEvent.Raise();
  // Set before the event, so that a listener that asks IsComplete is told true.
  _isComplete = true;
  ConditionEvent.Raise(this);
}

void Helicopter::BreakUp() {
  // Its mover may fly on, and must not take the wreck along.
  if (auto* mover = Self()->GetInParents<HelicopterMover>()) Self()->SetParent(mover->Self()->Parent());
  if (Tail) {
    // By now Self() has its new parent, so the tail doesn't stay below the mover either.
    Tail->Self()->SetParent(Self()->Parent());
    Tail->Kinematic = false;
    Tail->SetVelocity(-Self()->Forward() * DestroyTailVelocity);
  }
  auto* body = Get<engine::Rigidbody>();
  if (!body) return;
  auto upTo = [](float most) { return Random::Range(-most, most); };
  body->Kinematic = false;
  // The spin about the vertical is fixed; the tumbling about the other two axes is drawn by
  // chance, either way round.
  body->SetAngularVelocity({upTo(DestroyAngularMaxVelocity), -DestroyRotorInertia, upTo(DestroyAngularMaxVelocity)});
  const float ahead = upTo(DestroyHorizontalMaxVelocity), left = upTo(DestroyHorizontalMaxVelocity);
  body->SetVelocity({-left, 0, ahead});
}

void Helicopter::NameLooks(const Foresee& foresee) const {
  for (const Ref<Renderer>& renderer : Renderers)
    if (renderer) foresee(*renderer, Burnt(*renderer, DestroyedTexture.Get()));
}

void Helicopter::Describe(Type<Helicopter>& type) {
  using Me = Helicopter;
  type.Implements<IDamageable>();
  type.Implements<IAlive>();
  type.Implements<ICondition>();
  type.Implements<engine::IChangesLooks>();
  type.Field("Health", &Me::_health);
  type.Field("MaxHealth", &Me::_maxHealth);
  type.Field("IHealthChangedEvent", &Me::IHealthChangedEvent);
  type.Field("Rotor", &Me::Rotor);
  type.Field("Rotor2", &Me::Rotor2);
  type.Field("RotorView", &Me::RotorView);
  type.Field("Rotor2View", &Me::Rotor2View);
  type.Field("RotorSpeedView", &Me::RotorSpeedView);
  type.Field("Rotor2SpeedView", &Me::Rotor2SpeedView);
  type.Field("RotorRPM", &Me::RotorRPM);
  type.Field("Tail", &Me::Tail);
  type.Field("Renderers", &Me::Renderers);
  type.Field("MotorAudio", &Me::MotorAudio);
  type.Field("AltitudeRange", &Me::AltitudeRange);
  type.Field("AltitudeChangeSpeed", &Me::AltitudeChangeSpeed);
  type.Field("RollAndleRange", &Me::RollAndleRange);
  type.Field("RollChangeSpeed", &Me::RollChangeSpeed);
  type.Field("OnDestroyObject", &Me::OnDestroyObject);
  type.Field("DestroyedTexture", &Me::DestroyedTexture);
  type.Field("DestroyHorizontalMaxVelocity", &Me::DestroyHorizontalMaxVelocity);
  type.Field("DestroyAngularMaxVelocity", &Me::DestroyAngularMaxVelocity);
  type.Field("DestroyTailVelocity", &Me::DestroyTailVelocity);
  type.Field("DestroyRotorInertia", &Me::DestroyRotorInertia);
  type.Field("BurningTime", &Me::BurningTime);
  type.Field("DeadEvent", &Me::DeadEvent);
  type.Field("EndBurningEvent", &Me::EndBurningEvent);
}

// --- HelicopterSmoke ---
void HelicopterSmoke::OnCollisionEnter(const engine::Collision& collision) {
  if (!_canSmoke || _isSmoked || collision.Contacts.empty()) return;
  for (const Ref<engine::Collider>& part : IgnoreParts)
    if (part &&
        (collision.Other == part->Self() || std::ranges::count(collision.Contacts, part, &engine::Contact::Own) > 0))
      return;
  _isSmoked = true;
  Smoke->Self()->SetPose(collision.Contacts[0].Point, Quat::Identity);  // it may lie on its back
  Smoke->Self()->SetActive(true);
  Smoke->Play();
}

void HelicopterSmoke::Describe(Type<HelicopterSmoke>& type) {
  using Me = HelicopterSmoke;
  type.Field("Smoke", &Me::Smoke);
  type.Field("IgnoreParts", &Me::IgnoreParts);
  type.Operation("SetCanSmoke", &Me::SetCanSmoke);
}

// --- HelicopterTrigger ---
void HelicopterTrigger::OnFrame() {
  if (!Target) return;
  const bool inside = Distance(Target->Position(), Self()->Position()) < Radius;
  // _inside is empty before the first check, and an empty optional differs from true and from
  // false, so that check raises one of the two events. After it, only a change does.
  if (std::exchange(_inside, inside) != inside) (inside ? OnEnterEvent : OnExitEvent).Raise();
}

void HelicopterTrigger::Describe(Type<HelicopterTrigger>& type) {
  using Me = HelicopterTrigger;
  type.Field("Target", &Me::Target);
  type.Field("Radius", &Me::Radius);
  type.Field("OnEnterEvent", &Me::OnEnterEvent);
  type.Field("OnExitEvent", &Me::OnExitEvent);
}
