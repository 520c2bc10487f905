/*
 * Exposes the bot's health, its two events and SetInitialHealth by name, and declares him an
 * IAlive.
 */
#include "enemies/SimpleBot.h"

void SimpleBot::Describe(Type<SimpleBot>& type) {
  type.Implements<IAlive>();
  type.Field("Health", &SimpleBot::_health);
  type.Field("IHealthChangedEvent", &SimpleBot::IHealthChangedEvent);
  type.Field("DeadEvent", &SimpleBot::DeadEvent);
  type.Operation("SetInitialHealth", &SimpleBot::SetInitialHealth);
}
