/*
 * Turns authored amounts into points of health and gives them to the level's player, who is looked
 * up anew on each use. The operations all end in Heal, which leaves a dead player alone.
 */
#include "player/character/PlayerHealer.h"

#include "missions/level/LevelManager.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"

static PlayerHealth& Patient() { return *LevelManager::Current->GetPlayer<PlayerHumanoid>()->HealthController; }

// A normalized 0.25 of a full health of 200 is 50 points; an absolute 50 stays 50.
float PlayerHealer::Points(float value) const {
  return ValueType == ValueTypes::Absolute ? value : Patient().MaxHealth() * value;
}

static void Heal(float health) {
  if (Patient().IsAlive()) Patient().SetHealth(health);
}

void PlayerHealer::Set() { Heal(Points(Value)); }

void PlayerHealer::Add() { Heal(Patient().Health() + Points(Value)); }

void PlayerHealer::SetWithThreshold() {
  if (Patient().Health() < Points(ValueThreshold)) Set();
}

void PlayerHealer::AddWithThreshold() {
  float health = Patient().Health(), most = Points(ValueThreshold);
  // With 30 points, a value of 50 and a threshold of 60 he ends at 60, not at 80.
  if (health < most) Heal(std::min(health + Points(Value), most));
}

void PlayerHealer::Describe(Type<PlayerHealer>& type) {
  type.Field("ValueType", &PlayerHealer::ValueType);
  type.Field("Value", &PlayerHealer::Value);
  type.Field("ValueThreshold", &PlayerHealer::ValueThreshold);
  type.Operation("Set", &PlayerHealer::Set);
  type.Operation("Add", &PlayerHealer::Add);
  type.Operation("SetWithThreshold", &PlayerHealer::SetWithThreshold);
  type.Operation("AddWithThreshold", &PlayerHealer::AddWithThreshold);
}
