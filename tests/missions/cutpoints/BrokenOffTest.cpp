/*
 * Breaks off a scripted moment halfway and checks that the player is himself again. Each case
 * names a stop, the seconds to spend in its moment and the way out: the player is put into another
 * cover, or the stop is switched off beneath him. Whatever the moment had taken, such as controls,
 * weapon, movement or camera, has to be back afterwards.
 */
#include "characters/covers/WayPoint.h"
#include "enemies/humanoidbot/HumanoidBot.h"
#include "tests/missions/cutpoints/Stage.h"

namespace {

enum class How { PutElsewhere, SwitchedOff };
struct Break {
  const char* Stop;
  float After;  // seconds in it
  How Way;
};

// GoogleTest finds this by the type's namespace and prints the case with it when one fails.
void PrintTo(const Break& each, std::ostream* out) { *out << each.Stop << " after " << each.After << " s"; }

class BrokenOff : public Stage, public testing::WithParamInterface<Break> {};

TEST_P(BrokenOff, LeavesHimFree) {
  auto [stop, after, way] = GetParam();
  Open(stop);
  // A stop with a captain gets to its moment once he has been beaten, so he is killed as soon as
  // he has appeared.
  if (Object* captain = It("Wave3/Captain/Bot")) {
    ASSERT_TRUE(Within(5, [captain] { return captain->Active(); }));
    RunFor(1);
    captain->Get<HumanoidBot>()->Kill();
  }
  // Some moments are cutscenes and others merely take the controls; either one counts as begun.
  ASSERT_TRUE(Within(20, [] { return Soldier().IsInCutScene() || !HasControls(); }));
  RunFor(after);
  if (way == How::SwitchedOff) It()->SetActive(false);
  else Soldier().GoTeleport(Scenes::FindObject("/Level/Stops/Next/Cover")->Get<WayPoint>());

  EXPECT_TRUE(Within(10, [] { return HasControls() && !Soldier().IsInCutScene(); }));
  const Humanoid& he = Soldier();
  EXPECT_TRUE(he.EquipController->CanSwapWeapon && !he.WaitGoToRelease && he.CombatController->IsControllEnabled());
  RunFor(2);
  EXPECT_TRUE(he.EquipController->SelectedWeapon());
  // A camera below the stop would mean that the view still belongs to the moment that was broken
  // off.
  EXPECT_FALSE(MainCameraSM::Instance->GetOutputVirtualCamera()->Self()->IsBelow(It()));
}
INSTANTIATE_TEST_SUITE_P(Moments, BrokenOff,
                         testing::Values(Break{"drop", 0.5f, How::SwitchedOff}, Break{"drop", 5, How::PutElsewhere},
                                         Break{"case", 2, How::SwitchedOff}, Break{"weapon-case", 2, How::SwitchedOff},
                                         Break{"container", 3, How::SwitchedOff}));

}  // namespace
