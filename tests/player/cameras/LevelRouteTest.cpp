/*
 * Plays real levels from stop to stop and checks the picture on the way. One level is watched
 * frame by frame for jumps, walls and a lost hero; the tests with a parameter go through the whole
 * list of levels, one for how near the camera comes and one for whether explosive objects can be
 * hit from the fighting view. The camera checks leave out frames in which another camera group or
 * a blend is in charge.
 */
#include "engine/physics/Physics.h"
#include "menus/gameplay/GameCanvas.h"
#include "missions/cutpoints/CutPoint.h"
#include "missions/scope/ScopePointController.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/shots/GameCanvasAction.h"
#include "tests/player/Hero.h"
#include "world/explosives/ExplodingObject.h"
#include "world/modules/Module.h"
#include "world/modules/ModulesController.h"
#include "world/trains/TrainMovementSimulator.h"

namespace {

struct InALevel : Hero {
  InALevel() {
    auto load = Scenes::Load("2 Fuel Dump");
    Wait([&] { return load && load->Done(); });
    He = LevelManager::Current->PlayerActor();
    Eye = MainCameraSM::Instance->RenderCamera();
    RunFor(0.1f);
  }
};

TEST_F(InALevel, TheCameraGoesFromStopToStopWithoutACutAWallOrLosingHim) {
  auto watch = [&] {
    Pose before = Eye->Self()->World();
    Frame::Run();
    if (MainCameraSM::Instance->GetActiveGroup() != MainCameraSM::CameraGroups::Base ||
        MainCameraSM::Instance->Brain->Blending())
      return;  // a scripted moment has its own shots
    ASSERT_LT(Distance(before.Position, Eye->Self()->Position()), 0.2f);
    ASSERT_LT(Angle(before.Rotation, Eye->Self()->Rotation()), 2);
    ASSERT_FALSE(Physics::CheckSphere(Eye->Self()->Position(), 0.1f, Layers::Mask({"Default", "Ground"})));
    Vec3 head = Eye->WorldToScreen(He->Body->Head->Position());
    ASSERT_NEAR(head.x, 270, 200);
    ASSERT_NEAR(head.y, 500, 350);
  };
  for (auto stop : Scenes::FindFirst<Brakkel::LevelGenerator::ModulesController>()->Modules()) {
    SCOPED_TRACE(stop->Self()->Name);
    for (int frame = 0; !He->CombatController->Cover->IsInShelter(stop->EnterPoint->ChildShelter.Get()); ++frame) {
      // A fatal assertion in a lambda leaves only the lambda, so without this wrapper the loop
      // would run on after a failure.
      ASSERT_NO_FATAL_FAILURE(watch());
      // If he doesn't reach his cover, the test ends here instead of hanging.
      ASSERT_LT(frame, 900);
    }
    if (stop->Get<CutPoint>()) continue;  // it sends him on by itself
    for (int frame = 0; frame < 60; ++frame) ASSERT_NO_FATAL_FAILURE(watch());
    // By now it looks down the lane in which the enemies stand.
    EXPECT_LT(Angle(Eye->Self()->Forward().Flat(), stop->EnterPoint->Self()->Forward()), 1);
    stop->CallComplete();
  }
}

struct OnEveryRoute : Hero, testing::WithParamInterface<const char*> {};
// Each test of OnEveryRoute runs once for each of these names, which GetParam hands to
// Scenes::Load.
INSTANTIATE_TEST_SUITE_P(Level, OnEveryRoute,
                         testing::Values("1 Tutorial", "2 Fuel Dump", "3 Barracks", "4 Desert", "5 Watchtower",
                                         "6 Sidings", "7 Freight", "8 Crossing", "9 Express", "10 Viaduct", "11 Stacks",
                                         "12 Fish Market", "13 Cranes", "14 Customs", "15 Freighter", "16 Perimeter",
                                         "17 Tank Farm", "18 Pipe Rack", "19 Pump House", "20 Flare"));

TEST_P(OnEveryRoute, TheCameraComesNearerOnlyForWhatIsInItsWay) {
  // At 30 frames a second, the counts of 15 frames below are half a second.
  Clock::SetStep(1.0 / 30);
  auto load = Scenes::Load(GetParam());
  Wait([&] { return load && load->Done(); });
  Player = LevelManager::Current->GetPlayer<PlayerHumanoid>();
  He = Player->Controlled;
  Switcher = MainCameraSM::Instance;
  Eye = Switcher->RenderCamera();

  struct Seen {
    float Left;  // share of the distance
    float Away;  // metres
    std::string Before;
  };
  std::vector<Seen> frames;
  // Notes one frame. The share compares the flat distance from eye to chest with that of the place
  // the camera strives for: 2.4 m where 4 m are wanted gives 0.6. Frames of other shots get 1 and
  // INFINITY, which pass the checks below.
  auto look = [&] {
    const Vec3 chest = He->Self()->Position() + Vec3{0, 1.6f, 0}, eye = Eye->Self()->Position(),
               line = Player->PlayerCamera->CameraTarget->Position() - chest;
    const bool ownShot = Switcher->GetActiveGroup() != MainCameraSM::CameraGroups::Base || Switcher->Brain->Blending();
    RayHit hit;
    // A ball of 0.32 m is swept from his chest to the wanted place, so an obstacle counts even if
    // it only brushes the line.
    const bool blocked = Physics::SphereCast(chest, 0.32f, line, hit, line.Length(),
                                             Layers::Mask({"Default", "Ground"}), Triggers::Ignore);
    frames.push_back({ownShot ? 1 : Distance(eye.Flat(), chest.Flat()) / line.Flat().Length(),
                      ownShot ? INFINITY : Distance(eye, chest), blocked ? hit.Self()->Path() : ""});
  };
  for (auto stop : Scenes::FindFirst<Brakkel::LevelGenerator::ModulesController>()->Modules()) {
    int there = 0;
    for (int frame = 0; frame < 900 && there < 15 && !stop->IsCompleted(); ++frame) {
      // Health is filled up before each frame, so that a fight does not wear him down on the way.
      Player->HealthController->SetHealth(1000);
      Frame::Run();
      look();
      // Frames in cover are added up, and 15 of them, not necessarily in a row, are enough to go
      // on.
      there += stop->EnterPoint && He->CombatController->Cover->IsInShelter(stop->EnterPoint->ChildShelter.Get());
    }
    if (!stop->IsCompleted()) stop->CallComplete();
  }
  constexpr ptrdiff_t Around = 15;  // half a second before and after, in which it may give way
  for (auto at = frames.begin() + Around; at < frames.end() - Around; ++at) {
    auto isNear = [&](auto test) { return std::any_of(at - Around, at + Around, test); };
    // Something in the way within the window excuses a short share, yet the eye must still keep
    // 1.5 m off; only an obstacle outside /Scenery/ excuses that as well.
    const bool gives = isNear([](const Seen&seen) { return !seen.Before.empty(); }),
               // A fight breaks or opens whatever is no scenery.
        opens = isNear([](const Seen&seen) { return !seen.Before.empty() && !seen.Before.starts_with("/Scenery/"); });
    ASSERT_GT(gives ? 1 : at->Left, 0.6f) << "frame " << at - frames.begin();
    ASSERT_GT(opens ? INFINITY : at->Away, 1.5f) << "frame " << at - frames.begin() << ", before " << at->Before;
  }
}

// His gun keeps silent unless the crosshair lies on something that can be hit.
TEST_P(OnEveryRoute, NothingStandsBetweenHimAndWhatBlowsUp) {
  auto load = Scenes::Load(GetParam());
  Wait([&] { return load && load->Done(); });
  for (auto stop : Scenes::FindFirst<Brakkel::LevelGenerator::ModulesController>()->Modules()) {
    const Object* eye = stop->Self()->Find("View/Fight");
    if (!eye || stop->Get<ScopePointController>()) continue;
    for (const ExplodingObject* barrel : stop->Self()->GetAllInChildren<ExplodingObject>()) {
      const auto* shape = barrel->Get<Collider>();
      if (!shape || !barrel->CanReceiveDamage) continue;
      RayHit hit;
      const Bounds bounds = shape->Bounds();  // a low wall may hide its foot
      // Aims above the middle: a barrel from 0 to 1 m is sighted at 0.5 + 0.5 * 0.6 = 0.8 m.
      const Vec3 way = bounds.Center + Vec3::Up * (bounds.Extents.y * 0.6f) - eye->Position();
      ASSERT_TRUE(Physics::Raycast(eye->Position(), way, hit, way.Length() + 1,
                                   Layers::Mask({"Default", "Ground", "Actors"}), Triggers::Ignore));
      if (hit.Self()->GetInParents<TrainMovementSimulator>()) continue;  // it drives off
      // Any damageable object passes, not just the barrel itself, and the parents are searched
      // because the collider may sit below the object that takes the damage.
      EXPECT_TRUE(hit.Self()->GetInParents<IDamageable>())
          << barrel->Self()->Path() << " is behind " << hit.Self()->Path();
    }
  }
}

TEST_F(InALevel, AScriptedMomentTakesTheControlsAndGivesThemBack) {
  RunFor(1);
  GameCanvasAction& action = *Object::Create("Moment")->Add<GameCanvasAction>();
  action.Hide();
  EXPECT_FALSE(action.Canvas()->Controls()->ControlsEnabled());
  // Bringing back the stats must not bring back the controls; that is left to Show.
  action.ShowPlayerStats();
  EXPECT_FALSE(action.Canvas()->Controls()->ControlsEnabled());
  action.Show();
  EXPECT_TRUE(action.Canvas()->Controls()->ControlsEnabled());
}

}  // namespace
