#include "menus/tutorials/TutorialObject.h"
#include "missions/campaign/MissionContext.h"
#include "tests/shop/Outfitting.h"

// A lesson may come while he is elsewhere in the menu. It brings its own page then, and a hand on DEPLOY.
namespace {

class HandOverAnotherPage : public Outfitting {
 protected:
  void TapWhereDeployIsAsTheHandComes() const {
    Part<TutorialObject>("/Tutorials/Mission").Activate();
    for (int i = 0; i < 60 && !Shows("/Tutorials/Mission/*Pointer"); ++i) Frame::Run();
    Frame::Run();
    Tap(Missions + "Info/Card/Play");
  }

  const std::string Missions = "/Menu/Safe/Pages/Missions/";
};

TEST_F(HandOverAnotherPage, StartsNoMissionForATapThatWasMeantForTheArmoury) {
  Touch(Tabs + "Armoury");
  TapWhereDeployIsAsTheHandComes();
  EXPECT_FALSE(MissionContext::Level);
}

TEST_F(HandOverAnotherPage, StartsItForATapThatWasMeantForDeploy) {
  TapWhereDeployIsAsTheHandComes();
  EXPECT_TRUE(MissionContext::Level);
}

}  // namespace
