/*
 * Sets up the achievements system by hand for the yard's fights and follows two of its statistics.
 * Each of the six fights opens a new scene, so the system sits on an object that is kept across
 * scenes, and its counts run on from fight to fight.
 */
#include "core/save/PlayerPrefsDataStorage.h"
#include "missions/targets/ShootTarget.h"
#include "progression/achievements/AchievementsSystem.h"
#include "tests/enemies/Yard.h"

using AchievementsInAFight = Yard;

TEST_F(AchievementsInAFight, EveryRaidersDeathCountsAndOnlyThePlayersHeadshots) {
  AppDataStorage storage{std::make_unique<PlayerPrefsDataStorage<AppData>>("user_data")};
  storage.Load();
  Object* root = Object::Create("Achievements");
  root->KeepAcrossScenes();
  root->Add<AchievementsSystem>()->Init(&storage);
  int kills = 0, headshots = 0;
  for (const char* kind : {"yard/recruit", "yard/rifleman"})
    for (auto [part, by] :
         {std::pair<std::string, std::string>("head", "Player"), {"chest", "Player"}, {"head", "Car"}}) {
      Open(kind);
      RunFor(1);
      DamageData shot = Shot(500, part);
      shot.SourceTag = by;
      // The second hit finds him already dead and must not count again: six fights give 6 kills
      // and 2 headshots.
      Hit(shot), Hit(shot);
      headshots += part == "head" && by == "Player";
      EXPECT_EQ(AchievementsSystem::GetStatG("KillEnemy"), ++kills) << kind << " " << part << " " << by;
      EXPECT_EQ(AchievementsSystem::GetStatG("Headshots"), headshots) << kind << " " << part << " " << by;
    }

  Scenes::Open(R"({ "objects": [ { "name": "Plate", "template": "props/target" } ] })");
  DamageData shot;
  shot.SourceTag = "Player";
  shot.HitObject = Scenes::FindObject("/Plate/Plate/Head");
  // A plate is no raider, yet the player's hit on its head raises the count from 2 to 3.
  Scenes::FindObject("/Plate")->Get<ShootTarget>()->OnDamage(shot);
  EXPECT_EQ(AchievementsSystem::GetStatG("Headshots"), headshots + 1);  // as a daily mission counts them
}
