/*
 * Plays matches in the whole arena and checks what must stay equal between lives and between
 * matches: the kits he owns, a grenade's damage against a bot's health, and the number of objects
 * in the scene. OpenArena comes first in each test, as it loads the scene and points Manager at
 * the new match. The long test lets KillAll and frames take turns, then compares two censuses name
 * by name.
 */
#include <map>

#include "player/controls/PlayerItemSlotView.h"
#include "tests/teammatch/Match.h"
#include "weapons/grenades/Weapon_Grenade.h"

// A whole arena, with everything that belongs to it.
struct MatchRespawns : MatchTest {
  using Census = std::map<std::string, int>;  // how many objects bear each name

  static void Count(const Object* object, Census& census) {
    ++census[object->Name];
    for (const Object* child : object->Children()) Count(child, census);
  }
  static Census CountAll() {
    Census census;
    for (const Object* root : Scenes::Active()->Roots()) Count(root, census);
    return census;
  }
  // Everybody is shot in the head, and comes back.
  int KillAll() {
    int killed = 0;
    DamageData shot = Blow(9999, DamageTypes::RifleHard);
    shot.IsHeadshot = true;
    const PVPmanager::FighterList roster = Manager->Fighters();
    for (const Ref<PVPPlayerController>& member : *roster)
      if (const Ref<PVPPlayerController> fighter = member; fighter->IsOperational()) {
        shot.HitObject = fighter->Controlled->Self()->FindDeep("head");
        Kill(fighter, shot);
        // Counts deaths, not shots: a fighter who outlives the blow adds nothing.
        killed += !fighter->IsAlive();
      }
    return killed;
  }
  void OpenArena(const char* arena = "PVP_Scene") {
    Scenes::Load(arena);
    // Both halves are needed: until the load is through, the search may find no manager, or still
    // the one of the arena before.
    Wait([&] { return Scenes::FindFirst<PVPmanager>() && Scenes::FindFirst<PVPmanager>() != Manager.Get(); });
    Manager = Scenes::FindFirst<PVPmanager>();
  }
};

TEST_F(MatchRespawns, HeHealsWithTheKitOfThatLifeWhateverHeOwns) {
  Saved->SetItemToSlot("UsageItem_FieldKit", EquipmentSlotTypes::Utility1);
  Saved->SetItemCount("UsageItem_FieldKit", 3, true);
  OpenArena();
  Wait([&] { return Manager->State() == States::Run; });
  Manager->Player->HealthController->SetHealth(10);
  Scenes::FindFirst<PlayerItemSlotView>(true)->Use();
  EXPECT_EQ(Manager->Player->HealthController->Health(), 60);
  EXPECT_EQ(Saved->GetItemCount("UsageItem_FieldKit"), 3);
}

// Everybody's health grows with the player's gun.
TEST_F(MatchRespawns, HisGrenadeHurtsAsMuchWhateverGunHeHas) {
  std::vector<float> shares;
  for (const char* gun : {"Weapon_AKM", "Weapon_Ox"}) {
    Saved->SetItemToSlot(gun, EquipmentSlotTypes::Main);
    OpenArena();
    Wait([&] { return Manager->State() == States::Run; });
    const auto* grenade = Manager->Player->Controlled->Inventory->Self()->GetInChildren<Weapon_Grenade>(true);
    ASSERT_TRUE(grenade);
    // If a stronger gun raised a bot's health from 100 to 150, the multiplier would have to go
    // from 1 to 1.5 for the share to stay 0.01.
    shares.push_back(grenade->DamageMultiplier /
                     Manager->Roster->SpawnedBots().back()->Bot->HealthController->MaxHealth());
  }
  EXPECT_NEAR(shares[0], shares[1], 0.01f * shares[0]);
}

TEST_F(MatchRespawns, AThousandLeaveNothingBehind) {
  Clock::SetStep(0.05);
  OpenArena();
  Manager->RespawnDelay = 0;
  Manager->AvailabilityInterval = 1e6f;  // nobody shoots, so that no pool grows meanwhile
  auto& health = *Manager->Player->HealthController;
  health.DamageInShelter = health.DamageOutOfShelter = true;
  health.MostInASecond = 1;
  auto respawn = [&](int count) {
    // Counts the frames in a row without a death. The 200th fails the expectation below and ends
    // the loop, so a match to which nobody returns can't hang the test.
    for (int killed = 0, idle = 0; killed < count && idle < 200; Frame::Run()) {
      const int now = KillAll();
      killed += now;
      idle = now ? 0 : idle + 1;
      EXPECT_LT(idle, 200);
    }
    RunFor(12);
    return CountAll();
  };
  const Census before = respawn(300);  // the pools have grown
  const size_t remembered = Remembered();
  const Census after = respawn(1000);
  // A name that the first census lacks counts as 0 there, so a new kind of leftover fails as well.
  for (const auto& [name, count] : after) EXPECT_EQ(count, before.contains(name) ? before.at(name) : 0) << name;
  EXPECT_EQ(Remembered(), remembered);
  EXPECT_GT(Manager->Deaths->GetMatchStats(Manager->ScenePlayer.Get()).Deaths, 50);
}
