/*
 * Plays a level of three fight stops and checks how the player is led from one to the next, healed
 * on the way and brought to a win or a loss. SetUp builds the level and keeps its player; Clear
 * completes a stop's switch and gives the level five seconds to react. The tests then read the
 * outcome from objects of the scene and from LevelManager::Current, which has no result until the
 * level has ended.
 */
#include "characters/covers/WayPoint.h"
#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "engine/ui/Canvas.h"
#include "missions/conditions/SimpleCondition.h"
#include "missions/level/LevelResult.h"
#include "missions/level/SingleLevelManager.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "tests/StartUp.h"

namespace {

// The real shell with three stops. Each fight is one switch in its second wave.
class Stops : public testing::Test {
 protected:
  void SetUp() override {
    Play("MainMenu");
    std::string stops;
    // The stops become one JSON list, with a comma before all but the first. They stand at x 0, 4,
    // 8 and z 4, 6, 8.
    for (int i = 0; i < 3; ++i)
      stops += format(
          R"({}{{ "name": "S{}", "template": "stop/fight", "at": [{}, 0, {}], "set": {{ "Wave2:ConditionsController": {{ "Conditions": ["Foe"] }},
        "Wave2": {{ "objects": [ {{ "name": "Foe", "components": [ {{ "type": "SimpleCondition" }} ] }} ] }} }} }})",
          i ? "," : "", i, i * 4, 4 + i * 2);
    Scenes::Open(format(
        R"({{ "objects": [ {{ "name": "Level", "template": "level/shell", "set": {{ "Stops": {{ "objects": [ {} ] }} }} }},
      {{ "template": "props/field", "components": [ {{ "type": "NavSurface" }} ] }} ] }})",
        stops));
    Player = LevelManager::Current->GetPlayer<PlayerHumanoid>();
    // The first test expects him at stop 0 right after this wait.
    RunFor(4);
  }
  static Object* Stop(int index) { return Scenes::FindObject(format("/Level/Stops/S{}", index)); }
  static void Clear(int index) {
    Stop(index)->GetInChildren<SimpleCondition>()->Complete();
    RunFor(5);
  }
  // Neighbouring stops are about 4.5 apart, so whoever is within 0.3 of one can't be at another.
  bool IsAt(int index) const { return Distance(Player->Self()->Position(), Stop(index)->Position()) < 0.3f; }

  PlayerHumanoid* Player = nullptr;
};

TEST_F(Stops, LeadThePlayerOnHealHimAndEndInAWin) {
  PlayerHealth& health = *Player->HealthController;
  // He starts low enough for both gains to show: the first stop lifts him from 0.2 to 0.45, the
  // second by just 0.15 to 0.6.
  health.SetHealth(health.MaxHealth() * 0.2f);
  EXPECT_TRUE(IsAt(0));
  EXPECT_FALSE(Stop(1)->Find("Wave1")->Active());
  Clear(0);
  EXPECT_TRUE(IsAt(1));
  EXPECT_NEAR(health.Health() / health.MaxHealth(), 0.45f, 0.001f);
  Clear(1);
  EXPECT_TRUE(IsAt(2));
  EXPECT_NEAR(health.Health() / health.MaxHealth(), 0.6f, 0.001f);
  EXPECT_FALSE(Stop(0)->Find("Wave2")->Active());  // its fallen are gone
  EXPECT_FALSE(LevelManager::Current->LastResult());
  Stop(2)->GetInChildren<SimpleCondition>()->Complete();
  // Clear would let five seconds pass; after 15 frames the clock must still be slowed down while
  // the result is already there.
  Frame::Run(15);
  EXPECT_LT(Clock::Scale(), 0.5f);
  ASSERT_TRUE(LevelManager::Current->LastResult());
  EXPECT_TRUE(LevelManager::Current->LastResult()->Context.IsWon);
}

TEST_F(Stops, LeaveTheAidKitsAtHandAndTheEdgeRedUntilTheLastFightIsWon) {
  // Without its waves the last stop has nothing to fight, so the last fight is that of stop 1.
  // Kits and edge must change when it is cleared, although the level has no result yet.
  for (const char* wave : {"Wave1", "Wave2", "Wave3"}) Object::Destroy(Stop(2)->Find(wave));
  const engine::CanvasGroup* kits = Scenes::FindObject("/Level/Hud/*Stats/Aid")->Get<engine::CanvasGroup>();
  const Object* edge = Scenes::FindObject("/Level/Hud/*Edge/Pulse");
  Clear(0);
  EXPECT_TRUE(kits->Interactable && edge->Active());
  Clear(1);
  EXPECT_FALSE(kits->Interactable || edge->Active());
  EXPECT_FALSE(LevelManager::Current->LastResult());
}

TEST_F(Stops, ABurstLeavesWhoLeansOutTheTimeToHide) {
  PlayerHealth& health = *Player->HealthController;
  health.IsLookOut = true;
  DamageData shot;
  shot.Type = DamageTypes::RifleLight;
  shot.Value = 10;
  // No frame runs between the hits, so all 50, worth 500 points together, fall into one moment.
  // More than 0.6 of his health must be left.
  for (int i = 0; i < 50; ++i) health.OnDamage(shot);
  EXPECT_GT(health.HealthFraction(), 0.6f);
}

TEST_F(Stops, BeginAlsoWhenHeIsPutThere) {
  // He skips stops 0 and 1 without clearing them; standing at the stop is enough to switch on its
  // second wave.
  Player->Controlled->GoTeleport(Stop(2)->GetInChildren<WayPoint>());
  RunFor(1);
  EXPECT_TRUE(Stop(2)->Find("Wave2")->Active());
}

TEST_F(Stops, OneThatIsClearedAfterHisDeathNeitherHealsNorMovesHim) {
  Player->HealthController->Kill();
  // The switch is completed after the death, so the stop's usual effects, healing and the way to
  // stop 1, must both fail to come.
  Clear(0);
  EXPECT_EQ(Player->HealthController->Health(), 0);
  EXPECT_FALSE(Stop(1)->Find("Wave1")->Active());
  ASSERT_TRUE(LevelManager::Current->LastResult());
  EXPECT_EQ(LevelManager::Current->LastResult()->Context.Reason, LevelEndReasons::PlayerDead);
}

TEST_F(Stops, AreLostForWantOfAmmunitionOnlyWithoutAPistol) {
  Scenes::FindObject("/Level")->Add<SelectableAttackTarget>()->Tag = 1;  // somebody whom he could shoot
  Humanoid& soldier = *Player->Controlled;
  Weapon* rifle = soldier.EquipController->SelectedWeapon();
  // The magazine and the reserve are emptied separately, since bullets left in either would let
  // the rifle fire on.
  rifle->Get<IWeaponReloadable>()->SetBullets(0);
  soldier.WeaponController->GetAmmoEntry(rifle)->Set(0);
  RunFor(0.1f);
  EXPECT_FALSE(LevelManager::Current->LastResult());
  // The same empty rifle ends the level as soon as the sidearm slot is cleared as well.
  Player->EquipmentLoader->ClearSlot(Player->EquipmentLoader->GetSlotIndex(EquipmentSlotTypes::Sidearm));
  RunFor(0.1f);
  ASSERT_TRUE(LevelManager::Current->LastResult());
  EXPECT_EQ(LevelManager::Current->LastResult()->Context.Reason, LevelEndReasons::OutOfAmmo);
}

}  // namespace
