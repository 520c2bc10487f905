/*
 * Plays the practice scene in which the player is driven in, climbs out of a car and runs on to
 * cover. SetUp brings each test to the point where he is in the cutscene, and two events write
 * their names into Told, so one comparison shows that they came in order and that neither came
 * twice. The last test uses the same scene for the offer of weapons lying near him.
 */
#include "core/startup/AppLoader.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "missions/level/LevelManager.h"
#include "player/character/PlayerCarController.h"
#include "player/controls/NearbyWeaponsScanner.h"
#include "player/controls/PlayerControllsUI.h"
#include "weapons/base/Weapon.h"
#include "world/vehicles/Transport_Pickup.h"
// Last, for the short names that they bring.
#include "characters/humanoid/HumanoidParts.h"
#include "tests/StartUp.h"
#include "tests/world/vehicles/Paused.h"

namespace {

bool Within(float seconds, const std::function<bool()>& holds) {
  // Within(2, ...) runs up to 100 frames of 0.02 s and stops early once the condition holds. It is
  // asked once more at the end, so it should have no side effects.
  for (int frames = int(seconds / 0.02f); frames > 0 && !holds(); --frames) Frame::Run();
  return holds();
}

// The practice scene, from the moment at which he sits at the wheel.
class Ride : public testing::Test {
 protected:
  void SetUp() override {
    Vask::AppBootSystem::AppBootstrap::SetEntryScene("Machines", true);
    Play("Machines");
    Seat = Scenes::FindFirst<PlayerCarController>();
    Controls = Scenes::FindFirst<PlayerControllsUI>(true);
    He = LevelManager::Current->PlayerActor();
    Seat->OpenDoorEvent.Add(nullptr, [this] { Told += "door "; });
    Seat->EndEvent.Add(nullptr, [this] { Told += "out "; });
    Seat->Exit();
    ASSERT_TRUE(Within(2, [this] { return He->IsInCutScene(); }));
  }
  void TearDown() override {
    // _log exists before SetUp runs, so messages from the loading count as well.
    for (const LogMessage& message : _log.Messages) EXPECT_LT(message.Level, LogLevel::Error) << message.Text;
  }
  void ExpectHimOut() {
    ASSERT_TRUE(Within(8, [this] { return Told.ends_with("out "); }));
    EXPECT_EQ(Told, "door out ");
    EXPECT_TRUE(Controls->ControlsEnabled());
    EXPECT_EQ(He->Self()->Path(), "/Level/Player");
  }

  std::string Told;
  Ref<PlayerCarController> Seat;
  Ref<PlayerControllsUI> Controls;
  Ref<Humanoid> He;

 private:
  LogCatcher _log;
};

TEST_F(Ride, HeIsDrivenInClimbsOutOnceAndRunsOnArmed) {
  RunFor(2);
  EXPECT_FALSE(Controls->ControlsEnabled() || He->EquipController->SelectedWeapon());
  EXPECT_LT(Distance(He->Self()->Position(), Seat->Car->SitPositions[0]->Position()), 0.001f);
  ExpectStillInAPause(He->Body->Head.Get());
  ASSERT_TRUE(Within(4, [this] { return Told == "door "; }));
  // Calls in the middle of climbing out must change nothing, or Told would differ from one door
  // and one out.
  Seat->Exit();
  Seat->Enter();
  ExpectStillInAPause(He->Self());
  ExpectHimOut();
  // Measured in the car's own axes, so it holds wherever the car has stopped.
  EXPECT_NEAR(Seat->Car->Self()->ToLocal(He->Self()->Position()).x, -1.57f, 0.05f);
  EXPECT_TRUE(Within(5, [this] { return He->CombatController->InCover(); }));
  EXPECT_EQ(He->EquipController->SelectedSlot(), 0);
}

TEST_F(Ride, HeGetsHisControlsBackWithNothingToDrawAndNoGroundToStandOn) {
  He->Inventory->ClearSlot(0);
  // The car is moved away from the ground, so getting out may depend neither on a floor nor on a
  // weapon.
  Seat->Self()->SetPosition({0, 0, -90});
  Seat->Exit();
  ExpectHimOut();
}

TEST_F(Ride, ALooseWeaponIsOfferedButNotHisOwnNorAGrenade) {
  ASSERT_TRUE(Within(15, [this] { return He->CombatController->InCover(); }));
  auto* scanner = Scenes::FindFirst<NearbyWeaponsScanner>();
  auto lay = [this](const char* kind, float away) {
    Object* weapon = Object::Instantiate(Assets::Load<Object>(kind), He->Self()->Position() + Vec3(away, 0, 0), {});
    Object* handle = Object::Create("Handle", weapon);
    handle->Layer = Layers::Find("Equip");
    handle->Add<SphereCollider>()->Radius = 0.1f;
    return weapon;
  };
  // Ox is near enough. The swift at 3 m is too far, the grenade doesn't count and the boar sits in
  // his slot 5, so one offer remains.
  Object* loose = lay("weapons/ox", 1.5f);
  loose->Name = "Ox";
  lay("weapons/frag-grenade", 1);
  lay("weapons/swift", 3);
  He->Inventory->SetToSlot(5, lay("weapons/boar", 1)->Get<Weapon>(), false);
  auto offered = [scanner] {
    // The scanner gets a few frames to catch up, and only buttons that are switched on count as
    // offers.
    RunFor(0.1f);
    std::vector<Button*> shown;
    for (const Ref<Button>& button : scanner->Buttons)
      if (button->Self()->Active()) shown.push_back(button.Get());
    return shown;
  };
  EXPECT_TRUE(offered().empty());
  scanner->ScanAllWeapons = true;
  ASSERT_EQ(offered().size(), 1u);
  EXPECT_EQ(offered()[0]->Self()->GetInChildren<Text>()->Value, "Ox");
  offered()[0]->Invoke();
  EXPECT_EQ(He->EquipController->SelectedWeapon(), loose->Get<Weapon>());
  EXPECT_TRUE(offered().empty());
}

}  // namespace
