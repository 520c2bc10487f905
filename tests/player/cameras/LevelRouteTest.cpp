#include "engine/physics/Physics.h"
#include "menus/gameplay/GameCanvas.h"
#include "missions/cutpoints/CutPoint.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/shots/GameCanvasAction.h"
#include "tests/player/Hero.h"
#include "world/modules/Module.h"
#include "world/modules/ModulesController.h"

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
      ASSERT_NO_FATAL_FAILURE(watch());
      ASSERT_LT(frame, 900);
    }
    if (stop->Get<CutPoint>()) continue;  // it sends him on by itself
    for (int frame = 0; frame < 60; ++frame) ASSERT_NO_FATAL_FAILURE(watch());
    // By now it looks down the lane in which the enemies stand.
    EXPECT_LT(Angle(Eye->Self()->Forward().Flat(), stop->EnterPoint->Self()->Forward()), 1);
    stop->CallComplete();
  }
}

TEST_F(InALevel, AScriptedMomentTakesTheControlsAndGivesThemBack) {
  RunFor(1);
  GameCanvasAction& action = *Object::Create("Moment")->Add<GameCanvasAction>();
  action.Hide();
  EXPECT_FALSE(action.Canvas()->Controls()->ControlsEnabled());
  action.ShowPlayerStats();
  EXPECT_FALSE(action.Canvas()->Controls()->ControlsEnabled());
  action.Show();
  EXPECT_TRUE(action.Canvas()->Controls()->ControlsEnabled());
}

}  // namespace
