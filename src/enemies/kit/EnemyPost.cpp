#include "enemies/kit/EnemyPost.h"

#include "enemies/common/BotBase.h"
#include "world/covers/Shelter.h"

// He faces the player, so that his right is the player's left.
void EnemyPost::OnValidate() {
  if (!Shelter) return;
  using enum Shelter::ShelterType;
  constexpr Shelter::ShelterType types[] = {Empty, Idle, Sit, Stay, Stay};
  Shelter->Type = types[int(Cover)];
  Shelter->Direction = Cover == Covers::CornerRight ? Shelter::DirectionType::Left : Shelter::DirectionType::Right;
}

void EnemyPost::OnCreate() { Bot->ConditionEvent.Add(this, &EnemyPost::OnBotDead); }

void EnemyPost::OnEnable() {
  if (!_entered) StartRoutine(EnterIE());
}

Routine EnemyPost::EnterIE() {
  co_await Seconds(Delay);
  _entered = true;
  Bot->Self()->SetActive(true);
}

void EnemyPost::OnBotDead(ICondition*) {
  DeadEvent.Raise();
  ConditionEvent.Raise(this);
}

bool EnemyPost::IsComplete() const { return !Bot || Bot->IsComplete(); }

void EnemyPost::Describe(Type<EnemyPost>& type) {
  type.Implements<ICondition>();
  type.Field("Cover", &EnemyPost::Cover);
  type.Field("Delay", &EnemyPost::Delay);
  type.Field("Bot", &EnemyPost::Bot);
  type.Field("Shelter", &EnemyPost::Shelter);
  type.Field("DeadEvent", &EnemyPost::DeadEvent);
}
