/*
 * Plays a sniper stop through from arrival to leaving and checks what the steps show, move and
 * lock. Arrive builds the scene and teleports the soldier to the stop's cover, and Open goes on
 * until the scope takes input. The tests then tap, drag or place enemies and read the outcome from
 * Controller and Glass, which belong to the scene of the latest Arrive. Tests of leaving break off
 * the entry or the exit at chosen moments and share ExpectAllUndone, which demands that no trace
 * of the scope remains.
 */
#include "enemies/kit/ShotWarning.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "missions/conditions/ConditionsController.h"
#include "missions/conditions/SimpleCondition.h"
#include "missions/scope/ScopeControllsScreen.h"
#include "missions/scope/ScopePointController.h"
#include "missions/scope/ScopeWeaponRig.h"
#include "player/cameras/MainCameraSM.h"
#include "tests/player/Hud.h"
#include "weapons/guns/Weapon_Sniper.h"
#include "world/modules/Module.h"

namespace {

using Brakkel::LevelGenerator::Module;
using State = ScopePointController::ScopeState;

// The real stop, 5 m to his right. Its wave never ends.
struct Scope : Hud {
  // The text goes inside the stop's "set" object after a comma, so it must hold at least one
  // entry, hence the default. It may also close the stop and begin another object, whose last two
  // braces are then added here.
  void Arrive(const std::string& set = R"(":ScopePoint": {})") {
    Start(
        R"(, { "name": "Stop", "template": "stop/scope", "at": [5, 0, 0], "set": { "Cover:WayPoint": { "EnterEvent": [] }, )" +
        set + "} }");
    // Looked up again after each build, because the objects of an earlier scene are gone.
    Controller = Scenes::FindFirst<ScopePointController>();
    Glass = Scenes::FindFirst<ScopeControllsScreen>();
    // Slot 3 is in his hands before he arrives, so the tests can tell whether he gets it back. No
    // frame runs after the teleport, so a caller's times count from the arrival.
    Take(3);
    He->GoTeleport(At("/Stop/Cover")->Get<WayPoint>());
  }
  void Open() {
    Arrive();
    Wait([this] { return Controller->CanHandleInput(); });
    RunFor(0.2f);
  }
  // Fires once and stops about halfway through the arming, when the ring stands in for the button.
  // The place is read beforehand, while the button is still active.
  Vec2 OpenWhileTheRifleArms() {  // gives where the button is
    Open();
    Glass->Sensitivity = 0.05f;
    const Vec2 button = Ui::CenterOf(Glass->FireButton->Self()).Pixel;
    Tap(button);
    RunFor(0.7f);
    return button;
  }
  // Yaw, then pitch, as signed angles: a camera at 357 degrees gives -3. Negative pitch looks up.
  Vec2 Aim() const {
    const Vec3 angles = Controller->ScopeCamera()->Angles();
    return {DeltaAngle(0, angles.y), DeltaAngle(0, angles.x)};
  }
  // Moves in four equal steps, so a drag of 100 pixels arrives as 25 at a time.
  void Swipe(Vec2 by) {
    Press(Thumb);
    for (int i = 1; i <= 4; ++i) Move(Thumb + by * (float(i) / 4));
    Release();
  }
  // Needs frames to have run since the scope was left; it does not wait by itself. It looks at the
  // state, the glass, the zoom, the locks on him and where the rifles hang.
  void ExpectAllUndone() {
    EXPECT_EQ(Controller->State(), State::Idle);
    EXPECT_FALSE(Glass->Content->Active());
    EXPECT_GT(Camera::Main()->Fov, 40);
    EXPECT_FALSE(He->IsInCutScene() || He->WaitGoToRelease || Equip->ScopeWeaponAllowed());
    for (const Weapon_Sniper* rifle : Scenes::FindAll<Weapon_Sniper>())
      EXPECT_FALSE(rifle->IsScoped() || rifle->Self()->IsBelow(Controller->ScopeRig->Self()));
  }
  // After the state is checked he is also sent to the cover at the origin, since a forgotten lock
  // would show only once he has to walk.
  void ExpectHimFree() {
    RunFor(4);
    ExpectAllUndone();
    EXPECT_TRUE(Controls->ControlsEnabled() && Equip->CanSwapWeapon);
    EXPECT_EQ(Equip->SelectedSlot(), 3);
    He->GoTo(At("/Cover")->Get<WayPoint>());
    Wait([this] { return He->CombatController->InCover(); });
    EXPECT_LT(He->Self()->Position().Length(), 0.3f);
  }
  ScopePointController* Controller = nullptr;
  ScopeControllsScreen* Glass = nullptr;
};

// Sway is off, so that the rifle's eye can be compared exactly with the camera and with the angles
// set here.
TEST_F(Scope, OpensInItsOrderWithTheRiflesEyeOnTheCamera) {
  Arrive(R"(":ScopePointController": { "AnimLyingEnterTime": 1.5, "EnterTransitionTime": 1, "StartAngles": [4, 2] },
            "Rig": { "turn": [0, 30, 0] }, "Rig:ScopeWeaponRig": { "WeaponSwayAmount": 0 })");
  Wait([this] { return Controller->State() == State::Entering; });
  EXPECT_FALSE(Controls->ControlsEnabled());
  EXPECT_TRUE(Ui::CenterOf(In("*Aid/Visual")).Tappable) << "they shoot at him already";
  const Object* rifle = Held().Weapon->Self();
  // Counts how many of three things have happened: the scope's camera has taken over, the rifle
  // has left his hands, the glass is open. The comparison needs its brackets, because + binds
  // tighter than ==.
  auto stage = [&](float later) {
    RunFor(later);
    return (MainCameraSM::Instance->GetOutputVirtualCamera()->Self() == Controller->ScopeCamera()) +
           !rifle->IsBelow(He->Self()) + Glass->Content->Active();
  };
  // The four looks come 1.4, 1.95, 2.35 and 2.65 s after entering began. Lying down takes 1.5 s
  // and the transition 1 s, so the glass must open at 2.5 s, between the last two.
  EXPECT_EQ(stage(1.4f), 0);
  EXPECT_NEAR(He->Self()->Angles().y, 30, 0.1f);
  EXPECT_EQ(stage(0.55f), 1);
  EXPECT_GT(Camera::Main()->Self()->Position().y, 1.2f) << "it flies over him, not through his back";
  EXPECT_EQ(stage(0.4f), 2);
  EXPECT_EQ(stage(0.3f), 3);
  const Object &eye = *Held().Scope->GetScopePoint(), &camera = *Camera::Main()->Self();
  EXPECT_LT(Distance(eye.Position(), camera.Position()), 0.005f);
  // The rig's turn of 30 and the start yaw of 4 make 34; the start pitch of 2 stays as it is.
  EXPECT_LT(Distance(eye.Forward(), Quat::Euler(2, 34, 0).Forward()), 0.001f);

  // Both calls must be refused with a plain message, since TearDown fails the test on any logged
  // exception.
  Controller->Enter(Player.Get(), nullptr, 0);
  Controller->Enter(nullptr, nullptr, 0);
  EXPECT_TRUE(Logged.Has("Cannot enter scope from state Active") && Logged.Has("Player is null"));
}

// The text given to Arrive closes the first stop after its controller's setting and opens a second
// one, 4 m further on.
TEST_F(Scope, ToAFurtherPostHeBringsTheRifleAlongAndLosesNoTime) {
  Arrive(R"(":ScopePointController": { "RestorePreviousWeaponOnExit": false } } },
      { "name": "Next", "template": "stop/scope-next", "at": [9, 0, 0], "set": { "Cover:WayPoint": { "EnterEvent": [] })");
  Wait([this] { return Controller->CanHandleInput(); });
  // Kept as an address, so that a second rifle of the same kind would not pass for the first.
  const Weapon* rifle = Held().Weapon.Get();
  const double left = Clock::Game();
  He->GoTo(At("/Next/Cover")->Get<WayPoint>());
  const auto* next = At("/Next")->Get<ScopePointController>();
  Wait([next] { return next->CanHandleInput(); });
  EXPECT_LT(Clock::Game() - left, 5);
  EXPECT_EQ(Held().Weapon.Get(), rifle);
}

TEST_F(Scope, ADragAimsWithinTheLimitsAndNotInAPause) {
  Open();
  Glass->Sensitivity = 0.05f;
  Swipe({100, 60});
  // 100 and 60 pixels at 0.05 degrees each make 5 to the right and 3 up.
  EXPECT_LT(Distance(Aim(), Vec2(5, -3)), 0.01f);
  Swipe({-600, -300});
  // Unlimited, this drag would lead from 5 and -3 to -25 and 12; the aim stops at -12 and 6.
  EXPECT_LT(Distance(Aim(), Vec2(-12, 6)), 0.01f);
  Clock::SetScale(0);
  // With the clock at a standstill the mount must keep its pose exactly, so no tolerance is given.
  const Pose mount = Controller->ScopeRig->WeaponMount->World();
  Swipe({100, 60});
  EXPECT_EQ(Controller->ScopeRig->WeaponMount->Position(), mount.Position);
  EXPECT_EQ(Controller->ScopeRig->WeaponMount->Forward(), mount.Rotation.Forward());
  Clock::SetScale(1);
}

TEST_F(Scope, AFlickThatOneFrameHoldsTurnsItAsFarAsASlowDrag) {
  Open();
  Glass->Sensitivity = 0.05f;
  // The touch goes straight to Input, so that press and move share one frame. The whole 100 pixels
  // must still count: 100 * 0.05 = 5.
  Input::Press(0, Thumb);
  Move(Thumb + Vec2(100, 0));
  Release();
  EXPECT_NEAR(Aim().x, 5, 0.01f);
}

TEST_F(Scope, TheButtonFiresWhereTheHairsAreAndGivesWayToARingUntilTheRifleIsArmed) {
  Open();
  const Object& eye = *Held().Scope->GetScopePoint();
  Dummy* enemy = Enemy(eye.ToWorld({0, 0, 50}));
  // So small a target is hit only if the bullet goes where the hairs are.
  enemy->Self()->SetLocalScale(Vec3::One * 0.12f);
  const Vec2 button = Ui::CenterOf(Glass->FireButton->Self()).Pixel;
  const float hit = float(dynamic_cast<const Weapon_Sniper&>(*Held().Weapon).Damage);
  Tap(button);
  EXPECT_EQ(enemy->Total(), hit);
  EXPECT_LT(DeltaAngle(0, eye.Angles().x), -1) << "it kicks";
  // Half of the arming passes, as the ring's fill of about 0.5 confirms below. The target then
  // regains its size, so the last shot does not depend on how exactly the aim has come back.
  RunFor(0.7f);
  enemy->Self()->SetLocalScale(Vec3::One);
  Tap(button);
  EXPECT_FALSE(Glass->FireButton->Self()->Active());
  EXPECT_NEAR(Glass->ReadyToShootProgressView->FillAmount, 0.5f, 0.1f);
  EXPECT_EQ(enemy->Total(), hit);
  // The rifle is armed by now. An unchanged total shows that the early tap was not stored and
  // fired later.
  RunFor(1);
  EXPECT_EQ(enemy->Total(), hit) << "that tap does nothing";
  Tap(button);
  EXPECT_EQ(enemy->Total(), 2 * hit);
  EXPECT_FALSE(At("/Stop")->Find("Miss")->Active());
}

// The other finger taps once on the ring and once on a free place. Each round adds 4 moves of 20
// pixels, so both turn the aim by 160 * 0.05 = 8 degrees, which has to stay within the limits.
TEST_F(Scope, AThumbAimsOnThroughAnotherFingersTap) {
  const Vec2 button = OpenWhileTheRifleArms();
  Vec2 thumb = Thumb;
  Press(thumb);
  for (const Vec2 other : {button, Thumb + Vec2{0, 300}}) {
    for (int i = 0; i < 2; ++i) Move(thumb += {20, 0});
    Press(other, 1);
    Release(1);
    // Read after the tap, so the 2 degrees come from the last 40 pixels alone; a drag that the tap
    // had ended would give 0.
    const float before = Aim().x;
    for (int i = 0; i < 2; ++i) Move(thumb += {20, 0});
    EXPECT_NEAR(Aim().x - before, 2, 0.01f);
  }
  Release();
}

// The second finger stays down during the whole drag: 80 pixels make 4 degrees.
TEST_F(Scope, AThumbAimsOnWhileAnotherFingerIsOnTheRing) {
  const Vec2 button = OpenWhileTheRifleArms();
  Press(Thumb);
  Press(button, 1);
  const float before = Aim().x;
  for (int i = 1; i <= 4; ++i) Move(Thumb + Vec2{20.f * float(i), 0});
  EXPECT_NEAR(Aim().x - before, 4, 0.01f);
  Release(1);
  Release();
}

// Here the aiming finger itself starts where the button was, and its 100 pixels still make 5
// degrees.
TEST_F(Scope, AThumbThatComesDownOnTheRingAimsOnWhileTheRifleArms) {
  const Vec2 button = OpenWhileTheRifleArms();
  const float before = Aim().x;
  Press(button);
  for (int i = 1; i <= 4; ++i) Move(button + Vec2{25.f * float(i), 0});
  EXPECT_NEAR(Aim().x - before, 5, 0.01f);
  Release();
}

// Build is enough, since the shot is a bare ray with the weapons' own mask and the level need not
// run.
TEST_F(Scope, AShotAtTheCapHitsTheHead) {
  Build(R"(, { "name": "Post", "template": "enemy/refinery/recruit-on-patrol", "at": [0, 0, 9] })");
  RunFor(0.5f);
  const Object* head = At("/Post")->Find("*head");
  const Vec3 crown = head->ToWorld({0, 0.25f, 0});
  engine::RayHit hit;
  // The ray starts 5 m before the crown and reaches 4 m beyond it. Without a hit there is no
  // object to compare, so the test stops here.
  ASSERT_TRUE(engine::Physics::Raycast(crown - Vec3::Forward * 5, Vec3::Forward, hit, 9, Weapon::DefaultShotMask()));
  EXPECT_EQ(hit.Self(), head);
}

TEST_F(Scope, NoKillIsToldOverTheWarningOfAMarksman) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Level", "template": "level/lookout" }, { "name": "Stop", "template": "stop/scope" } ] })");
  Frame::Run();
  const Rect kill = Pixels("/Level/Kills/Feed/Safe/Headshot"), warning = Pixels("/Stop/Controls/Content/Safe/Alarm");
  // An empty rectangle would satisfy the comparison below, so the warning must first have a real
  // height.
  EXPECT_GT(warning.height, 100);
  EXPECT_LT(kill.y + kill.height, warning.y);
}

TEST_F(Scope, AMissShowsWhereItStruck) {
  Open();
  const Object& eye = *Held().Scope->GetScopePoint();
  auto* wall = Object::Create("Wall")->Add<BoxCollider>();
  wall->Self()->SetPosition(eye.ToWorld({0, 0, 50}));
  wall->Size = {20, 20, 1};
  Tap(Ui::CenterOf(Glass->FireButton->Self()).Pixel);
  const Object* mark = At("/Stop")->Find("Miss");
  EXPECT_TRUE(mark->Active());
  // The wall is 1 m thick and the rifle looks along z, so its near face lies half a metre before
  // its centre.
  EXPECT_NEAR(mark->Position().z, wall->Self()->Position().z - 0.5f, 0.1f);
}

// Plain conditions stand in for enemies: one in the first wave, two in the second and one in the
// next module make 4, and completing A leaves 3.
TEST_F(Scope, CountsTheEnemiesOfAllWavesAndOfTheNextStop) {
  const std::string enemy = R"("components": [ { "type": "SimpleCondition" } ] })";
  Arrive(
      R"("Wave1:ConditionsController": { "Conditions": ["A"] }, "Wave1": { "objects": [ { "name": "A", )" + enemy +
      R"( ] }, "Wave2:ConditionsController": { "Conditions": ["B", "C"] }, "Wave2": { "objects": [ { "name": "B", )" +
      enemy + R"(, { "name": "C", )" + enemy + " ] }");
  auto* next = Object::Create("Next")->Add<Module>();
  Object* last = Object::Create("Last");
  last->Add<SimpleCondition>();
  Object::Create("Wave", next->Self())->Add<ConditionsController>()->Conditions = {last};
  // Linked before the scope opens, so that the next stop's wave is there to be counted.
  At("/Stop")->Get<Module>()->LinkNextModule(next);
  Wait([this] { return Controller->CanHandleInput(); });
  const auto& count = Part<Text>("/Stop/Controls/Content/Safe/Left/Count");
  EXPECT_EQ(count.Value, "4");
  Part<SimpleCondition>("/Stop/Wave1/A").Complete();
  RunFor(0.1f);
  EXPECT_EQ(count.Value, "3");
}

TEST_F(Scope, PointsToAnEnemyThatItDoesNotShowAndTellsHowFarToTurn) {
  Open();
  const Object* arrow = At("/Stop/Controls")->Find("*Arrow");
  // Seen from x = 5 he is 7 m to the left at a depth of 45 m, about 9 degrees, which lights the
  // first of the two distance marks.
  Object* enemy = Enemy({-2, 0.4f, 45})->Self();
  Frame::Run();
  EXPECT_TRUE(arrow->Active());
  EXPECT_LT(Distance(arrow->Up(), -Vec3::Right), 0.05f);
  EXPECT_TRUE(arrow->Find("Far")->Active() && !arrow->Find("Farther")->Active());
  // 3.6 m to the left is under 5 degrees: outside the sight, yet too near for a distance mark.
  enemy->SetPosition({1.4f, 0.4f, 45});
  Frame::Run();
  EXPECT_TRUE(arrow->Active() && !arrow->Find("Far")->Active());
  // Half a metre aside is well under a degree, so the glass shows him and the arrow goes.
  enemy->SetPosition({5.5f, 0.4f, 45});
  Frame::Run();
  EXPECT_FALSE(arrow->Active());

  // It stays with him, though another is nearer, while the rifle can be turned to him.
  enemy->SetPosition({-2, 0.4f, 45});
  Frame::Run();
  // The newcomer is 4.5 m to the right, about 6 degrees, against 9 for the first.
  Enemy({9.5f, 0.4f, 45});
  Frame::Run();
  EXPECT_LT(Distance(arrow->Up(), -Vec3::Right), 0.05f);
  // 14 m to the left is about 17 degrees, beyond the 12 that the rifle turns, so the arrow changes
  // to the other enemy.
  enemy->SetPosition({-9, 0.4f, 45});
  Frame::Run();
  EXPECT_LT(Distance(arrow->Up(), Vec3::Right), 0.05f);
}

TEST_F(Scope, TellsOfAMarksmanInTimeToTurnAndShootFirst) {
  Arrive(
      R"("Wave1": { "objects": [ { "name": "A", "template": "enemy/harbour/marksman-afar", "at": [-3, 0, 16] } ] })");
  // Arrive has emptied the cover's EnterEvent, and the test switches the wave on itself.
  At("/Stop/Wave1")->SetActive(true);
  Wait([this] { return Controller->CanHandleInput(); });
  Enemy({5, 0.4f, 45});  // in sight
  const Object *alarm = At("/Stop/Controls")->Find("*Alarm"), *arrow = At("/Stop/Controls")->Find("*Arrow");
  for (const bool shown : {true, false, true}) Wait([&] { return alarm->Active() == shown; });  // his second shot
  EXPECT_TRUE(arrow->Active());
  EXPECT_LT(arrow->Up().x, -0.5f);
  // The warning has to last at least this long, as the time he has to turn and shoot.
  RunFor(2.5f);
  EXPECT_TRUE(alarm->Active());
  Controller->DisableControls();
  // The marksman vanishes while the controls are off. No frame runs after they return, so the
  // alarm must be down by the end of that call.
  At("/Stop/Wave1")->SetActive(false), RunFor(1);
  Controller->EnableControls();
  EXPECT_FALSE(alarm->Active()) << "nobody aims any more";
}

// One marksman stands about 11 degrees to the left, the other straight ahead, and the latter's
// delay makes him aim second.
TEST_F(Scope, DoesNotPointAwayFromAMarksmanInSightWhoTakesAimToo) {
  Arrive(
      R"(":ScopePointController": { "StartAngles": [0, -3] }, "Wave1": { "objects": [
           { "name": "Aside", "template": "enemy/harbour/marksman-afar", "at": [-3, 0, 16] },
           { "name": "Ahead", "template": "enemy/harbour/marksman-afar", "at": [0, 0, 16], "set": { ":EnemyPost": { "Delay": 1 } } } ] })");
  At("/Stop/Wave1")->SetActive(true);
  Wait([this] { return Controller->CanHandleInput(); });
  const Object* arrow = At("/Stop/Controls")->Find("*Arrow");
  // The counts must be asked for in the order in which they occur. The extra frame lets the arrow
  // follow the change.
  auto whenAiming = [&](size_t marksmen) {
    Wait([=] { return ShotWarning::GraveOnes().size() == marksmen; });
    Frame::Run();
    return arrow->Active();
  };
  EXPECT_FALSE(whenAiming(0));
  EXPECT_TRUE(whenAiming(1));
  EXPECT_FALSE(whenAiming(2));
}

// 8 m aside at a depth of 16 m is about 27 degrees, past the limit of 12. The alarm still warns,
// but an arrow would send him where he cannot aim.
TEST_F(Scope, DoesNotPointToAMarksmanWhomTheRifleCannotReach) {
  Arrive(
      R"("Wave1": { "objects": [ { "name": "A", "template": "enemy/harbour/marksman-afar", "at": [-8, 0, 16] } ] })");
  At("/Stop/Wave1")->SetActive(true);
  Enemy({5, 0.4f, 45});  // in sight
  Wait([this] { return Controller->CanHandleInput(); });
  Wait([this] { return At("/Stop/Controls")->Find("*Alarm")->Active(); });
  EXPECT_FALSE(At("/Stop/Controls")->Find("*Arrow")->Active());
}

TEST_F(Scope, PointsToAnEnemyWhomTheControlsCover) {
  Open();
  const Object *arrow = At("/Stop/Controls")->Find("*Arrow"), &eye = *Held().Scope->GetScopePoint();
  Part<ScopeEnemyPointer>("/Stop/Controls/Content/Pointer").SightRadius = 900;  // so that the glass holds all below
  // 2 m down at 45 m is about 2.5 degrees and clear of the controls; 4 m down is about 5 and lies
  // behind them.
  Object* enemy = Enemy(eye.ToWorld({0, -2, 45}))->Self();
  Frame::Run();
  EXPECT_FALSE(arrow->Active());
  enemy->SetPosition(eye.ToWorld({0, -4, 45}));
  Frame::Run();
  EXPECT_TRUE(arrow->Active());
}

// Seconds after he has arrived: he changes weapons, lies down, the camera flies, the rifle travels, it is open.
struct ScopeAt : Scope, testing::WithParamInterface<float> {};

// The state is read in the very frame in which he starts to move, so the undoing must be over by
// then and not merely soon after.
TEST_P(ScopeAt, AGoToUndoesItAllBeforeHeMoves) {
  Arrive();
  RunFor(GetParam());
  He->GoTo(At("/Cover")->Get<WayPoint>());
  Wait([this] { return He->Motion->IsMoving(); });
  EXPECT_EQ(Controller->State(), State::Idle);
  RunFor(4);
  ExpectAllUndone();
  EXPECT_LT(He->Self()->Position().Length(), 0.3f);
  EXPECT_EQ(Equip->SelectedSlot(), 3);
  EXPECT_TRUE(Controls->ControlsEnabled() && Equip->CanSwapWeapon && He->CombatController->IsCombatReady());
}

TEST_P(ScopeAt, DeathUndoesItAllAndLeavesTheDeathCamera) {
  Arrive();
  RunFor(GetParam());
  Health->Kill();
  RunFor(3);
  ExpectAllUndone();
  EXPECT_EQ(MainCameraSM::Instance->GetOutputVirtualCamera()->Self()->Name, "DeathCamera");
  // The picture must have left his head; the name of the chosen camera alone would not show that.
  EXPECT_GT(Distance(Camera::Main()->Self()->Position(), He->Body->Head->Position()), 2);
  EXPECT_FALSE(He->CombatController->IsControllEnabled());
}
// Both ways out are taken from the same moment, each in a scene of its own, because Arrive builds
// anew.
TEST_P(ScopeAt, WhoIsPutElsewhereOrWhoseScopeIsSwitchedOffIsFree) {
  for (bool switchedOff : {false, true}) {
    Arrive();
    RunFor(GetParam());
    if (switchedOff) At("/Stop")->SetActive(false);
    else He->GoTeleport(At("/Cover")->Get<WayPoint>());
    ExpectHimFree();
  }
}
// One value for each phase named at ScopeAt, in that order. They rest on the stop's default times
// and have to move with them.
INSTANTIATE_TEST_SUITE_P(AnyMoment, ScopeAt, testing::Values(0.2f, 1.3f, 2.3f, 2.75f, 4.f));

TEST_F(Scope, WhoIsPutElsewhereWhileHeGetsUpIsFree) {
  Open();
  Controller->Exit();
  // He is still getting up, so the exit itself is what the teleport breaks off.
  RunFor(0.4f);
  He->GoTeleport(At("/Cover")->Get<WayPoint>());
  ExpectHimFree();
}

TEST_F(Scope, DeathWhileHeGetsUpEndsItToo) {
  Open();
  Controller->Exit();
  RunFor(0.4f);
  Health->Kill();
  RunFor(2);
  ExpectAllUndone();
  // Death keeps the controls off. That GoToWork brings them back shows that the broken exit holds
  // no lock of its own.
  EXPECT_FALSE(Controls->ControlsEnabled());
  Player->GoToWork();
  EXPECT_TRUE(Controls->ControlsEnabled());
}

TEST_F(Scope, MayWaitForHimToTakeTheRifleAndPassesOverAnEmptyWeaponAfterwards) {
  Arrive(R"(":ScopePoint": { "EnterMode": "WhenScopedWeaponSelected" })");
  RunFor(2);
  EXPECT_EQ(Controller->State(), State::Idle);
  // A copy, because Held gives the live context, which changes with the weapon.
  const WeaponContext pistol = Held();
  EXPECT_TRUE(Equip->SelectWeapon(5));
  Wait([this] { return Controller->CanHandleInput(); });
  // Without bullets and without endless ammunition the weapon cannot be chosen again, so the
  // return passes over slot 3 and ends at slot 0.
  pistol.Reloadable->SetBullets(0);
  pistol.AmmoEntry->SetInfinity(false);
  Controller->Exit();
  RunFor(3);
  ExpectAllUndone();
  EXPECT_EQ(Equip->SelectedSlot(), 0);
  // Outside the scope its rifle is locked again.
  EXPECT_FALSE(Equip->SelectWeapon(5));
}

TEST_F(Scope, WhoHasNoOtherWeaponGetsUpWithEmptyHands) {
  Open();
  // Leaves him just the rifle, which he may not keep after the exit.
  for (int slot = 0; slot < He->Inventory->SlotsCount(); ++slot)
    if (slot != Equip->SelectedSlot()) He->Inventory->ClearSlot(slot);
  Controller->Exit();
  RunFor(4);
  ExpectAllUndone();
  EXPECT_FALSE(Equip->SelectedWeapon());
}

TEST_F(Scope, HisOwnRifleComesBeforeTheOneThatLiesThere) {
  // Saved before Open creates the soldier. His own rifle is then found in slot 4, while the stop's
  // lies in slot 5.
  SavedEquipment()->SetItemToSlot("Weapon_Anvil", EquipmentSlotTypes::Sniper);
  Open();
  EXPECT_EQ(Equip->SelectedSlot(), 4);
}

}  // namespace
