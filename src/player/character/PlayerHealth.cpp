#include "player/character/PlayerHealth.h"

void PlayerHealth::SetHealth(float value) {
  value = engine::Clamp(value, 0.f, _maxHealth);
  if (value == _health) return;
  _health = value;
  IHealthChangedEvent.Raise(value);
}

void PlayerHealth::Describe(Type<PlayerHealth>& type) {
  type.Implements<IAlive>();
  type.Field("_health", &PlayerHealth::_health);
  type.Field("MaxHealth", &PlayerHealth::_maxHealth);
  type.Field("IHealthChangedEvent", &PlayerHealth::IHealthChangedEvent);
  type.Operation("SetHealth", &PlayerHealth::SetHealth);
}
