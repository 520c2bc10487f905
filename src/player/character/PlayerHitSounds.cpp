/*
 * Passes the part struck by each HitEvent of the player's health on to the hit sounds; damage that
 * his health ignores raises none and stays silent.
 */
#include "player/character/PlayerHitSounds.h"

#include "characters/feedback/BodySounds.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"

void PlayerHitSounds::OnCreate() {
  Player->HealthController->HitEvent.Add(
      this, [this](const DamageData&, HumanoidBodyPart::PartTypes part) { HitController->Hit(part); });
}

void PlayerHitSounds::Describe(Type<PlayerHitSounds>& type) {
  type.Field("Player", &PlayerHitSounds::Player);
  type.Field("HitController", &PlayerHitSounds::HitController);
}
