#include "enemies/health/HumanoidBotHealth.h"

void HumanoidBotHealth::Describe(Type<HumanoidBotHealth>& type) {
  type.Implements<IAlive>();
  type.Field("Health", &HumanoidBotHealth::_health);
  type.Field("MaxHealth", &HumanoidBotHealth::_maxHealth);
  type.Field("IHealthChangedEvent", &HumanoidBotHealth::IHealthChangedEvent);
  type.Field("DeadEvent", &HumanoidBotHealth::DeadEvent);
  type.Operation("SetInitialHealth", &HumanoidBotHealth::SetInitialHealth);
}
