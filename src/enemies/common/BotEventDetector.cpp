/*
 * Passes two global game events on to scene events. It subscribes on enable and unsubscribes on
 * disable, so both lists have to name the same handlers. Explosions go through as they are; shots
 * are filtered by IsHeard.
 */
#include "enemies/common/BotEventDetector.h"

#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/humanoid/Humanoid.h"
#include "core/events/GameEvents.h"
#include "player/character/PlayerHumanoid.h"

bool BotEventDetector::IsHeard(const PlayerHumanoid* shooter) {
  const Humanoid* body = shooter ? shooter->Controlled.Get() : nullptr;
  // A shooter who is unknown or has no body counts as heard; the held weapon is looked at only
  // when there is one.
  return !body || !body->WeaponController->Context.IsThrowType();
}

void BotEventDetector::OnEnable() {
  GameEvents::Explosion.Add(this, &BotEventDetector::OnExplosion);
  GameEvents::PlayerShoot.Add(this, &BotEventDetector::OnPlayerShoot);
}

void BotEventDetector::OnDisable() {
  GameEvents::Explosion.Remove(this, &BotEventDetector::OnExplosion);
  GameEvents::PlayerShoot.Remove(this, &BotEventDetector::OnPlayerShoot);
}

void BotEventDetector::OnPlayerShoot(PlayerHumanoid* player) {
  if (IsHeard(player)) PlayerShootEvent.Raise();
}

void BotEventDetector::Describe(Type<BotEventDetector>& type) {
  type.Field("PlayerShootEvent", &BotEventDetector::PlayerShootEvent);
  type.Field("ExplosionEvent", &BotEventDetector::ExplosionEvent);
}
