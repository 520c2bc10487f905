/*
 * Plays a glint shortly before a bot fires. His TakeAimEvent brings the seconds left until the
 * shot, and WarnIE waits, warns, and ends the glint early if he fires or no longer threatens.
 */
#include "enemies/kit/ShotWarning.h"

#include "characters/humanoid/HumanoidParts.h"
#include "core/control/Finally.h"
#include "enemies/common/BotBase.h"
#include "engine/render/renderers/ParticleEffect.h"

// Not as it is created: a gun that is made for a bot reaches him only afterwards.
void ShotWarning::OnStart() {
  if (!Bot) Bot = Self()->GetInParents<BotBase>();
  if (Bot) Bot->TakeAimEvent.Add(this, &ShotWarning::OnTakeAim);
}

Routine ShotWarning::WarnIE(float seconds) {
  auto threatens = [this] {
    return Bot && !Bot->IsComplete() && !Bot->Controlled->Motion->InProcess() && !Bot->Controlled->IsInCutScene();
  };
  // With 1 second of aiming and a Lead of 0.65, the glint starts after 0.35.
  co_await Seconds(seconds - Lead);
  if (!threatens()) co_return;
  if (IsGrave) _grave.push_back(this);
  // Takes the entry out however the routine ends, so that no pointer to this warning stays behind
  // in the shared list.
  const Finally over([this] { std::erase(_grave, this); });
  Glint->Play();
  WarnEvent.Raise();
  while (Glint->IsPlaying() && threatens() && !Bot->Controlled->Input->Shooting) co_await NextFrame();
  Glint->Stop();
  Glint->Clear();
}

void ShotWarning::Describe(Type<ShotWarning>& type) {
  type.Field("Bot", &ShotWarning::Bot);
  type.Field("Glint", &ShotWarning::Glint);
  type.Field("Lead", &ShotWarning::Lead);
  type.Field("IsGrave", &ShotWarning::IsGrave);
  type.Field("WarnEvent", &ShotWarning::WarnEvent);
}
