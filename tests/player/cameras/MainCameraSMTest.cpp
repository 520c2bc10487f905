/*
 * Checks which virtual camera the picture comes from when several are set in different groups. The
 * three cameras stand at x 0, 10 and 20, so the render camera's x tells which one is shown or how
 * far a blend has come. The last test stands apart and covers the draw distances of layers.
 */
#include <gtest/gtest.h>

#include "engine/physics/Layers.h"
#include "player/cameras/MainCameraSM.h"
#include "tests/World.h"

namespace {

using enum MainCameraSM::CameraGroups;

struct Switcher : testing::Test {
  Switcher() {
    Scenes::Open(R"({ "objects": [ { "name": "Rig", "template": "player/cameras" },
      { "name": "Follow", "components": [ { "type": "VirtualCamera" } ] },
      { "name": "Shot", "at": [10, 0, 0], "active": false, "components": [ { "type": "VirtualCamera", "Fov": 20 } ] },
      { "name": "Other", "at": [20, 0, 0], "active": false, "components": [ { "type": "VirtualCamera" } ] } ] })");
    It = MainCameraSM::Instance;
  }
  static VirtualCamera* Named(std::string_view name) { return Scenes::FindObject(name)->Get<VirtualCamera>(); }
  // Time has to pass first, as the picture follows a change only when frames run.
  float PlaceAfter(float seconds) const {
    RunFor(seconds);
    return It->RenderCamera()->Self()->Position().x;
  }

  Ref<MainCameraSM> It;
};

TEST_F(Switcher, ShowsTheHighestGroupAndBlendsBackWhenThatIsCleared) {
  EXPECT_EQ(It->GetActiveGroup(), None);
  It->SetCamera(Named("/Shot"), Cinematic, 0);
  // Base is set after Cinematic and still stays hidden: the group decides, not the order of the
  // calls.
  It->SetCamera(Named("/Follow"), Base, 0);
  It->SetCamera(Named("/Shot"), Cinematic, 0);
  It->SetCamera(Scenes::FindObject("/Rig"), Cinematic, 0);  // which is no camera
  EXPECT_EQ(PlaceAfter(0.02f), 10);
  It->ClearLayer(Cinematic, 0.4f);
  // Half of the 0.4 s is over, so the eye is halfway from x 10 to 0.
  EXPECT_NEAR(PlaceAfter(0.2f), 5, 0.01f);
  EXPECT_NEAR(PlaceAfter(0.2f), 0, 0.01f);
  EXPECT_EQ(It->GetActiveGroup(), Base);
}

TEST_F(Switcher, NobodyClearsAShotThatHasTakenThePlaceOfHis) {
  It->SetCamera(Named("/Follow"), Base, 0);
  It->SetCamera(Named("/Shot"), Cinematic, 0);
  It->SetCamera(Named("/Other"), Cinematic, 0);
  // A clear names the camera it means. The group now holds Other, so a late clear for Shot is
  // refused.
  EXPECT_FALSE(It->TryClearLayer(Named("/Shot"), Cinematic, 5));
  EXPECT_EQ(PlaceAfter(0.02f), 20);
  EXPECT_TRUE(It->TryClearLayer(Named("/Other"), Cinematic, 0));
  EXPECT_EQ(PlaceAfter(0.02f), 0);
}

TEST_F(Switcher, PassesOverADestroyedShotAndLetsANewOneStartFromThePicture) {
  It->SetCamera(Named("/Shot"), Base, 0);
  It->SetCamera(Named("/Other"), Override, 0);
  Object::Destroy(Scenes::FindObject("/Other"));
  EXPECT_EQ(PlaceAfter(0.04f), 10);
  It->CloneParamsOfRenderCamera(Named("/Follow"));
  EXPECT_EQ(Named("/Follow")->Self()->Position().x, 10);
  EXPECT_EQ(Named("/Follow")->Fov, 20);
  // Seen from x 10, the rig at the origin lies toward -x.
  It->SetLookAt(Scenes::FindObject("/Rig"), 0);
  RunFor(0.02f);
  EXPECT_NEAR(It->RenderCamera()->Self()->Forward().x, -1, 0.001f);
}

TEST_F(Switcher, ASecondOneEndsItself) {
  Ref<MainCameraSM> second = Object::Instantiate(Assets::Load<Object>("player/cameras"))->GetInChildren<MainCameraSM>();
  Frame::Run();
  // The reference turns null once its object is destroyed, which takes a frame.
  EXPECT_FALSE(second);
  EXPECT_EQ(MainCameraSM::Instance, It);
}

TEST(CameraLayersConfig, LimitsTheNamedLayersAlone) {
  LogCatcher log;
  Scenes::Open(
      R"({ "objects": [ { "name": "Eye", "components": [ { "type": "Camera" }, { "type": "CameraLayersConfig", "Layers": [
    { "LayerName": "Water", "DrawDistance": 10 }, { "LayerName": "Mist", "DrawDistance": 5 }, { "LayerName": "Water", "DrawDistance": 60 } ] } ] } ] })");
  std::array<float, 32> wanted{};
  // Of two entries for Water the later wins, 60 over 10; the unknown Mist is logged and changes no
  // layer.
  wanted[size_t(Layers::Find("Water"))] = 60;
  EXPECT_EQ(Camera::Main()->LayerFar, wanted);
  EXPECT_TRUE(log.Has("Mist"));
}

}  // namespace
