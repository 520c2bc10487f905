/*
 * Sets bots against the real player instead of a dummy. One test switches the player's looking out
 * on and off and follows whom the bot aims at, his own list or the player; the other works out an
 * adaptive health from the weapon in the player's saved main slot.
 */
#include "characters/targets/AttackTarget.h"
#include "enemies/health/AdaptiveHealthTableSO.h"
#include "enemies/humanoidbot/HumanoidBotTargetSetter.h"
#include "items/catalogue/ItemsRepository.h"
#include "weapons/base/WeaponDataSO.h"
// Last, for the short names that it brings.
#include "tests/player/Hero.h"

namespace {

using AgainstThePlayer = Hero;

TEST_F(AgainstThePlayer, ABotLeavesHisListForAsLongAsThePlayerLooksOut) {
  Enter("", R"({ "name": "A", "template": "enemy/yard/rifleman", "at": [0, 0, 12] },
    { "name": "Pump", "at": [5, 1, 3], "components": [ { "type": "AttackTarget", "Tag": 2 },
      { "type": "HumanoidBotTargetSetter", "Bot": "/A/Bot", "Targets": ["."], "TargetIndex": 0, "AimToPlayerIfNotShooting": false } ] })");
  auto *player = Scenes::FindObject("/Player")->Get<Humanoid>(), *bot = Scenes::FindObject("/A/Bot")->Get<Humanoid>();
  // The last false shows that the bot goes back to his list when the player no longer looks out.
  for (bool out : {false, true, false}) {
    player->CombatController->SetLookOutForced(out);
    RunFor(0.7f);
    EXPECT_EQ(bot->CombatController->AimTarget(),
              out ? player->SelfAttackTarget.Get() : Scenes::FindObject("/Pump")->Get<AttackTarget>());
  }
  // What is wrecked isn't taken up again, not even for a frame.
  Scenes::FindObject("/Pump")->Get<AttackTarget>()->DisableTarget();
  // Called by hand, with no frame in between, so that AimTarget shows what this one call has
  // chosen.
  Scenes::FindObject("/Pump")->Get<HumanoidBotTargetSetter>()->UpdateTarget();
  EXPECT_EQ(bot->CombatController->AimTarget(), player->SelfAttackTarget.Get());
}

TEST_F(AgainstThePlayer, AnAdaptiveHealthLastsItsSecondsOfHisMainWeapon) {
  Ref<WeaponDataSO> weapon;
  ItemsRepository::GetFromKey(Saved->GetItemFromSlot(EquipmentSlotTypes::Main), weapon);
  // With a DPS of 0 the comparison below would hold for a health of 0 and prove nothing.
  ASSERT_GT(weapon->GetDPS(), 0);
  const AdaptiveHealthTableSO::ConfigItem config{.HealthMultiplier = 7};
  EXPECT_EQ(config.GetHealth(), 7 * weapon->GetDPS());
}

}  // namespace
