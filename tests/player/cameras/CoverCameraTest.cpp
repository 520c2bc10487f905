/*
 * Checks which camera offsets a piece of cover hands to the player's camera controller. The scene
 * holds a player and one cover with two containers, and the fixture keeps a pointer to the
 * controller's target composition, so each test acts on the cover and then reads what has arrived
 * there. A composition still at zero means that nothing was applied.
 */
#include <gtest/gtest.h>

#include "characters/humanoid/Humanoid.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/cameras/ShelterCameraConfiguration.h"
#include "player/character/PlayerHumanoid.h"
#include "tests/World.h"
#include "tests/missions/PlayersLevel.h"

namespace {

class CoverCamera : public testing::Test {
 protected:
  void SetUp() override {
    Types::Add<PlayersLevel>();
    // Cover and Views are each turned by 90 degrees, so the result tells whether one turn or both
    // were applied.
    Scenes::Open(R"({ "objects": [
      { "name": "Player", "components": [ { "type": "PlayersLevel" }, { "type": "PlayerHumanoid", "PlayerCamera": "." }, { "type": "PlayerCameraController" } ] },
      { "name": "Cover", "turn": [0, 90, 0], "components": [ { "type": "Shelter", "Type": "Sit" } ], "objects": [
        { "name": "Views", "turn": [0, 90, 0], "components": [ { "type": "ShelterCameraConfiguration", "SitLeft": "Low", "Stay": "Other" } ], "objects": [
          { "name": "Other", "components": [ { "type": "CameraOffsetContainer" } ] },
          { "name": "Low", "components": [ { "type": "CameraOffsetContainer", "DefaultOffset": "Rest", "ShootOffset": "Fight" } ],
            "objects": [ { "name": "Rest", "at": [0, 1, -3], "turn": [10, 0, 0] }, { "name": "Fight", "at": [0, 1, -2] } ] } ] } ] } ] })");
    Views = Scenes::FindFirst<ShelterCameraConfiguration>();
    Taken = &Scenes::FindFirst<PlayerCameraController>()->TargetComposition();
  }
  ShelterCameraConfiguration* Views = nullptr;
  const CameraComposition* Taken = nullptr;
};

TEST_F(CoverCamera, TurnsWithTheCover) {
  Views->ApplyToPlayer();
  // The cover's turn alone takes Rest from (0, 1, -3) to (-3, 1, 0); both turns take Fight from
  // (0, 1, -2) to (0, 1, 2).
  EXPECT_LT(Distance(Taken->NormalOffset, {-3, 1, 0}), 1e-5f);
  EXPECT_LT(Angle(Taken->NormalRotation, Quat::Euler(10, 90, 0)), 0.1f);
  Views->ApplyLocalRotation = true;
  Views->ApplyToPlayer();
  EXPECT_LT(Distance(Taken->CombatOffset, {0, 1, 2}), 1e-5f);
}

TEST_F(CoverCamera, ChangesForThePlayerAlone) {
  auto* soldier = Object::Create("Soldier")->Add<Humanoid>();
  // Bot has to come first, as the offsets that Player brings stay in the composition.
  for (const char* id : {"Bot", "Player"}) {
    soldier->ID = id;
    Views->Owner->OnEnter(soldier->Self());
    EXPECT_EQ(Taken->NormalOffset != Vec3::Zero, soldier->ID == "Player");
  }
}

TEST_F(CoverCamera, GoesByThePose) {
  Views->Owner->Direction = Shelter::DirectionType::Up;
  EXPECT_EQ(Views->GetOffsetContainer(Views->Owner.Get()), Views->Stay);
  Views->Owner->Direction = Shelter::DirectionType::Right;  // has no container
  Views->ApplyToPlayer();
  EXPECT_EQ(Taken->NormalOffset, Vec3::Zero);
}

}  // namespace
