/*
 * Gathers what the player's hits and kills amount to within a frame into one value, then raises a
 * single scene event for it in the late step. Since hits can only lift that value and a kill is
 * its top, the order in which they arrive doesn't matter.
 */
#include "player/hud/HitConfirmation.h"

#include "characters/rig/HumanoidBodyPart.h"
#include "core/events/GameEvents.h"

void HitConfirmation::OnEnable() {
  GameEvents::WeaponHitWithDamage.Add(this, &HitConfirmation::OnWeaponHit);
  GameEvents::ActorDead.Add(this, &HitConfirmation::OnActorDead);
}

void HitConfirmation::OnDisable() {
  GameEvents::WeaponHitWithDamage.Remove(this, &HitConfirmation::OnWeaponHit);
  GameEvents::ActorDead.Remove(this, &HitConfirmation::OnActorDead);
  // A result not yet told is dropped, or it would be announced after the next enabling.
  _best = Result::None;
}

void HitConfirmation::OnWeaponHit(Weapon*, std::string, DamageData damage) {
  if (!damage.ByPlayer()) return;
  const auto* part = damage.HitObject ? damage.HitObject->Get<HumanoidBodyPart>() : nullptr;
  bool head = part && part->PartType == HumanoidBodyPart::PartTypes::Head;
  // Relies on the order of Result: a Hit after a HeadHit leaves HeadHit.
  _best = std::max(_best, head ? Result::HeadHit : Result::Hit);
}

void HitConfirmation::OnActorDead(DamageData damage) {
  if (damage.ByPlayer()) _best = Result::Kill;
}

void HitConfirmation::OnLateFrame() {
  // Emptied before the event is raised, so a result is told once.
  switch (std::exchange(_best, Result::None)) {
    case Result::None: return;
    case Result::Hit: return HitEvent.Raise();
    case Result::HeadHit: return HeadHitEvent.Raise();
    case Result::Kill: return KillEvent.Raise();
  }
}

void HitConfirmation::Describe(Type<HitConfirmation>& type) {
  type.LateOrder(engine::Order::CameraTargets);  // after the shots
  type.Field("HitEvent", &HitConfirmation::HitEvent);
  type.Field("HeadHitEvent", &HitConfirmation::HeadHitEvent);
  type.Field("KillEvent", &HitConfirmation::KillEvent);
}
