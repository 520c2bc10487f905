/*
 * Carries out what the soldiers share: passing the faction on to the target, the dice for
 * reloading, and the difficulty's multipliers. The multipliers are stored and written to the held
 * weapon again whenever the equip controller shows one, so a change of weapon doesn't lose them.
 */
#include "enemies/common/BotBase.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"

namespace {

constexpr int CoverReloadChance = 30, StandReloadChance = 40;  // percent, of a magazine that isn't full

int DrawPercent() { return Random::Range(0, 100); }

}  // namespace

void BotBase::SetFaction(const FactionData& faction) {
  _faction = faction;
  if (SelfTarget) SelfTarget->Tag = _faction.FactionId();
}

bool BotBase::WantsToReload() const {
  const WeaponContext& held = Controlled->WeaponController->Context;
  // Draws run from 0 to 99, so 30 of 100 pass. An empty magazine makes him reload whatever the
  // draw.
  bool feelsLikeIt = DrawPercent() < CoverReloadChance;
  return held.IsNeedReload() || (feelsLikeIt && held.CanReload());
}

bool BotBase::WantsToReloadStand() const {
  const WeaponContext& held = Controlled->WeaponController->Context;
  bool feelsLikeIt = DrawPercent() < StandReloadChance;
  // Here an empty magazine alone doesn't decide: without a lucky draw the answer is no. A weapon
  // that ignores consumption is never reloaded this way.
  return feelsLikeIt && held.CanReload() && !held.Weapon->IgnoreConsumption();
}

void BotBase::SetWeaponMultipliers(float spread, float damage) {
  _weaponSpreadMultiplier = spread;
  _weaponDamageMultiplier = damage;
  SceneEvent<int>& shown = Controlled->EquipController->ShowEvent;
  // Removed first, so that setting the multipliers twice leaves one subscription.
  shown.Remove(this, &BotBase::OnWeaponShown);
  shown.Add(this, &BotBase::OnWeaponShown);
  // Reaches the weapon already in his hands, for which no event will come; the number isn't used.
  OnWeaponShown(-1);
}

void BotBase::OnWeaponShown(int) {
  if (Weapon* weapon = Controlled->EquipController->SelectedWeapon()) {
    weapon->SpreadMultiplier = _weaponSpreadMultiplier;
    // Assigned, not multiplied in, so showing a weapon again doesn't add up. With a multiplier of
    // 1.5 and Firepower 2 a gun gets 3, a thrown weapon 1.5.
    weapon->DamageMultiplier = _weaponDamageMultiplier * (dynamic_cast<IWeaponThrow*>(weapon) ? 1 : Firepower);
  }
}

void BotBase::Describe(Type<BotBase>& type) {
  type.Implements<ICondition>();
  type.Field("Controlled", &BotBase::Controlled);
  type.Field("SetupFaction", &BotBase::SetupFaction);
  type.Field("SelfTarget", &BotBase::SelfTarget);
  type.Field("Firepower", &BotBase::Firepower);
  DescribeWeaponDrop(type);
  type.Operation("ApplyDifficulty", &BotBase::ApplyDifficulty);
}
