#include "enemies/kit/ShotWarning.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "core/control/Finally.h"
#include "core/events/GameEvents.h"
#include "enemies/common/BotBase.h"
#include "engine/render/renderers/ParticleEffect.h"
#include "player/character/PlayerHumanoid.h"

// Not as it is created: a gun that is made for a bot reaches him only afterwards.
void ShotWarning::OnStart() {
  if (!Bot) Bot = Self()->GetInParents<BotBase>();
  if (Bot) Bot->TakeAimEvent.Add(this, &ShotWarning::OnTakeAim);
  if (Bot && PutOffWithin > 0) GameEvents::PlayerShoot.Add(this, &ShotWarning::OnPlayerShoot);
}

Routine ShotWarning::WarnIE(float seconds) {
  auto threatens = [this] {
    return Bot && !Bot->IsComplete() && !Bot->Controlled->Motion->InProcess() && !Bot->Controlled->IsInCutScene();
  };
  co_await Seconds(seconds - Lead);
  if (!threatens()) co_return;
  if (IsGrave) _grave.push_back(this);
  const Finally over([this] { std::erase(_grave, this); });
  Glint->Play();
  WarnEvent.Raise();
  while (Glint->IsPlaying() && threatens() && !Bot->Controlled->Input->Shooting) co_await NextFrame();
  Glint->Stop();
  Glint->Clear();
}

void ShotWarning::OnPlayerShoot(PlayerHumanoid* player) {
  const Weapon* gun = player->Controlled->WeaponController->Context.Weapon.Get();
  if (!Glint->IsPlaying() || !gun || !gun->HasAimTarget() || Bot->IsComplete()) return;
  const Vec3 from = gun->Self()->Position(), shot = gun->AimTarget() - from;
  const Vec3 heart = Bot->Controlled->SelfAttackTarget->AimTransform()->Position() - from;
  const float passed = engine::Clamp01(Dot(heart, shot) / std::max(shot.SqrLength(), 0.01f));  // where it was nearest
  if (Distance(shot * passed, heart) > PutOffWithin) return;
  _warning.Stop();
  Glint->Stop();
  Glint->Clear();
  Bot->Controlled->Animation->HinRandom();
  PutOffEvent.Raise();
}

void ShotWarning::Describe(Type<ShotWarning>& type) {
  type.Field("Bot", &ShotWarning::Bot);
  type.Field("Glint", &ShotWarning::Glint);
  type.Field("Lead", &ShotWarning::Lead);
  type.Field("IsGrave", &ShotWarning::IsGrave);
  type.Field("WarnEvent", &ShotWarning::WarnEvent);
  type.Field("PutOffWithin", &ShotWarning::PutOffWithin);
  type.Field("PutOffEvent", &ShotWarning::PutOffEvent);
}
