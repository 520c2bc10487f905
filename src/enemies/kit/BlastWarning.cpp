/*
 * Shows a sign and fills its gauge while a living bot's weapon action runs and needs no reload.
 */
#include "enemies/kit/BlastWarning.h"

#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/humanoid/Humanoid.h"
#include "enemies/common/BotBase.h"
#include "engine/ui/Image.h"

void BlastWarning::OnFrame() {
  const WeaponContext& held = Bot->Controlled->WeaponController->Context;
  const bool threatens = !Bot->IsComplete() && held.IsActionRunning() && !held.IsNeedReload();
  // Falling back to 0 as soon as the threat ends makes the next warning start from an empty gauge.
  Gauge->FillAmount = threatens ? engine::Advance(Gauge->FillAmount, Clock::GameStep(), Duration) : 0;
  Sign->SetActive(threatens);
}

void BlastWarning::Describe(Type<BlastWarning>& type) {
  type.Field("Bot", &BlastWarning::Bot);
  type.Field("Sign", &BlastWarning::Sign);
  type.Field("Gauge", &BlastWarning::Gauge);
  type.Field("Duration", &BlastWarning::Duration);
}
