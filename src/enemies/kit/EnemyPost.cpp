#include "enemies/kit/EnemyPost.h"

#include "characters/combat/HumanoidCombatController.h"
#include "characters/combat/HumanoidCoverController.h"
#include "characters/covers/Shelter.h"
#include "characters/humanoid/Humanoid.h"
#include "enemies/common/BotBase.h"
#include "enemies/common/Fallen.h"

// He faces the player, so that his right is the player's left.
void EnemyPost::OnValidate() {
  if (!Shelter) return;
  using enum Shelter::ShelterType;
  constexpr Shelter::ShelterType types[] = {Empty, Idle, Sit, Stay, Stay};
  Shelter->Type = types[int(Cover)];
  Shelter->Direction = Cover == Covers::CornerRight ? Shelter::DirectionType::Left : Shelter::DirectionType::Right;
}

void EnemyPost::OnCreate() {
  Bot->ConditionEvent.Add(this, &EnemyPost::OnBotDead);
  Bot->Controlled->Motion->CancelEvent.Add(this, &EnemyPost::OnMoveCanceled);
}

void EnemyPost::OnEnable() {
  if (!_entered) StartRoutine(EnterIE());
}

Routine EnemyPost::EnterIE() {
  co_await Seconds(Delay);
  _entered = true;
  Bot->Self()->SetActive(true);
}

// A move that ends before its first step, with no cover to leave first, has found no way.
void EnemyPost::OnMoveCanceled() {
  const Humanoid& he = *Bot->Controlled;
  if (he.IsAlive() && he.Motion->State == HumanoidMotion::MotionState::Preparing &&
      he.Motion->GetCurrentTarget() == Shelter->OwnerPoint.Get() && !he.CombatController->Cover->InCoverTransition())
    Log::Error("No way leads from where he enters to his post: both must lie on one NavSurface", this);
}

Routine EnemyPost::LieIE() {
  co_await Seconds(1.5f);  // by then he has fallen
  if (Bot) LetShotsPass(*Bot->Self());
}

void EnemyPost::OnBotDead(ICondition*) {
  if (Self()->Active()) StartRoutine(LieIE());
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
