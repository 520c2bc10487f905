// A soldier on his way, and into and out of cover.
#include "characters/humanoid/HumanoidMotionNav.h"
#include "characters/humanoid/HumanoidShelterSetter.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavSurface.h"
#include "tests/characters/Soldiers.h"

namespace {

// The constructor subscribes to the motion's events and Heeded adds a way point's own, so all of
// them land in the one list Heard in the order they fire. The tests compare that list, or look at
// its last entry to catch a moment of the way.
struct Moving : Drill {
  Moving() {
    Hear(Motion->PrepareMoveEvent, "prepare");
    Hear(Motion->MoveEvent, "move");
    Hear(Motion->CameraOffsetEvent, "camera");
    Hear(Motion->DestinationTransitionEvent, "last steps");
    Hear(Motion->DestinationEvent, "arrived");
    Hear(Motion->TeleportEvent, "teleported");
    Hear(Motion->CancelEvent, "cancelled");
  }
  // Hands back the point it was given, so that it can wrap a PointAt or CoverAt right inside the
  // call that sends him there.
  WayPoint* Heeded(WayPoint* point) {
    Hear(point->EnterEvent, "enter");
    Hear(point->ExitEvent, "exit");
    return point;
  }
};

// The table pins the order of events by distance, gait and kind of target. At a plain point
// "enter" comes before "arrived"; at a cover it comes after, because he must first get into it.
// "last steps" is told for a cover at any distance in the table, but for a plain point only on the
// 7 m run.
TEST_F(Moving, EachKindOfWayHasItsEvents) {
  using enum HumanoidMotion::MoveModes;
  struct Case {
    float Metres;
    bool ToCover;
    HumanoidMotion::MoveModes Mode;
    Lines Events;
    bool Steps, Brakes;
  };
  const Case cases[] = {
      {0.05f, false, Run, {"prepare", "enter", "arrived"}, false, false},
      {0.05f, true, Run, {"prepare", "last steps", "arrived", "enter"}, false, false},
      {0.3f, false, Run, {"prepare", "move", "enter", "arrived"}, false, false},
      {7, false, Run, {"prepare", "move", "enter", "last steps", "arrived"}, true, true},
      {7, false, Walk, {"prepare", "move", "enter", "arrived"}, true, false},
      {7, true, Run, {"prepare", "move", "last steps", "arrived", "enter"}, true, true},
      {3, true, Crouch, {"prepare", "move", "last steps", "arrived", "enter"}, true, false},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(&each - cases);
    // Every case starts from the origin, and the half second lets the teleport settle. Clearing
    // Heard afterwards keeps the teleport's own events out of the comparison.
    He->GoTeleport(PointAt({}));
    RunFor(0.5f);
    Heard.clear();
    Vec3 place{0, 0, each.Metres};
    He->GoToWithMode(Heeded(each.ToCover ? CoverAt(place, ShelterType::Sit, DirectionType::Left, 30) : PointAt(place)),
                     each.Mode, false);
    bool steps = false, brakes = false;
    // Both flags hold only for part of the way, so they are gathered with |= while waiting; a look
    // after the arrival would miss them.
    Wait([&] {
      steps |= Body->GetBool("IsMove");
      brakes |= Motion->State == MotionState::Stopping && Body->GetBool("IsStopping");
      // The Destination state alone would end the wait too early at a cover, where "enter" is
      // still to come when the transition ends.
      return Motion->State == MotionState::Destination && !Cover->InCoverTransition();
    });
    EXPECT_EQ(Heard, each.Events);
    EXPECT_EQ(steps, each.Steps);
    EXPECT_EQ(brakes, each.Brakes);
    // The bound is a little more than the 0.05 m of the first two cases, so there he may count as
    // arrived without a step, which is what Steps = false asks for.
    EXPECT_LT(Distance(Root->Position(), place), 0.06f);
  }
}

TEST_F(Moving, HeTurnsWhereHeRunsAndTellsTheCameraOnce) {
  // With offsets chosen by distance the camera could be told again and again along the 8 m; the
  // count at the end allows it once.
  Root->Get<HumanoidMotionNav>()->ApplyCameraOffsetsByDistance = true;
  He->GoTo(PointAt({-8, 0, 0}));
  RunFor(1);
  EXPECT_LT(Angle(Root->Forward(), -Vec3::Right), 3);
  Wait([&] { return Heard.back() == "last steps"; });
  // The last steps begin about 1.45 m before the goal: 8 - 6.55. The sign is negative because he
  // runs towards -x.
  EXPECT_NEAR(Root->Position().x, -6.55f, 0.1f);
  WaitForArrival();
  EXPECT_EQ(std::ranges::count(Heard, "camera"), 1);
}

TEST_F(Moving, WhatCannotBeReachedIsGivenUp) {
  He->GoTo(PointAt({0, 0, -20}));
  // No frame runs between the command and this check, so the refusal has to come within GoTo
  // itself: the move is prepared and cancelled, but "move" is not told.
  EXPECT_EQ(Heard, (Lines{"prepare", "cancelled"}));
  EXPECT_EQ(Motion->State, MotionState::Idle);
  He->GoTo(nullptr);
  He->GoTeleport(nullptr);
  // One line in the log for each of the two null commands, GoTo and GoTeleport.
  EXPECT_EQ(Logged.Count("WayPoint is null"), 2);

  He->GoTo(PointAt({16, 0, 0}));
  RunFor(0.5f);
  // The goal at x = 16 lies beyond the link. After half a second he is still well before it, so
  // the way is cut off in front of him and the command must end in a cancel, not in endless
  // waiting.
  Scenes::FindFirst<NavLink>()->SetEnabled(false);
  WaitForArrival();
  EXPECT_EQ(Heard.back(), "cancelled");
}

TEST_F(Moving, ANewCommandCancelsTheRunningOneFirst) {
  He->GoTo(PointAt({0, 0, 8}));
  RunFor(1);
  // A bare position has no way point. That is why the expected list has no "enter" for it, and why
  // GetCurrentTarget is null after the arrival.
  Motion->MoveToPoint(Vec3{5, 0, 0});
  WaitForArrival();
  // "cancelled" stands before the second "prepare": the old move is closed before the new one
  // opens, so a listener doesn't see two moves overlap.
  EXPECT_EQ(Heard, (Lines{"prepare", "move", "cancelled", "prepare", "move", "arrived"}));
  EXPECT_EQ(Motion->GetCurrentTarget(), nullptr);
}

TEST_F(Moving, HeRunsThroughAChainOfPointsWithoutAStop) {
  WayPoint *first = PointAt({0, 0, 5}), *second = PointAt({2, 0, 9});
  // The next command is given from inside the first point's EnterEvent, which fires before
  // "arrived". The first way is thus replaced before it is reported as finished, and "arrived" is
  // counted once for both points.
  first->EnterEvent.Add(nullptr, [&](Object*) { He->GoTo(second); });
  He->GoTo(first);
  // Gives him time to get up to speed before the speed is checked.
  RunFor(0.8f);
  // The checks run at every look until z passes 7, that is, from before the first point at z = 5
  // to well behind it. A halt at the change of goals would show as a speed under 3.5 or a dropped
  // IsMove.
  Wait([&] {
    EXPECT_GT(Root->Get<NavAgent>()->Velocity().Length(), 3.5f);
    EXPECT_TRUE(Body->GetBool("IsMove"));
    return Root->Position().z > 7;
  });
  WaitForArrival();
  EXPECT_EQ(std::ranges::count(Heard, "arrived"), 1);
}

TEST_F(Moving, HeCrossesALinkAtHisSpeed) {
  He->GoTo(PointAt({18, 0, 0}));
  Wait([&] { return Root->Position().x > 8; });
  // The 8 m from x = 8 to x = 16 take 8 / 4.1 = 1.95 s at his running speed, and the link lies in
  // between. A pause of a tenth of a second at either end would exceed the tolerance.
  EXPECT_NEAR(Wait([&] { return Root->Position().x > 16; }), 8 / 4.1f, 0.08f);  // neither halts before nor behind it
  WaitForArrival();
  EXPECT_NEAR(Root->Position().x, 18, 0.06f);
  EXPECT_FALSE(Logged.Has("Линк прерван"));
}

// The link runs from about x = 9.5 to x = 13.5. Whatever interrupts him between the two, he ends
// up at the end he was heading for: by walking on after a new command or a revival, or by being
// put there when he is switched off or taken over.
TEST_F(Moving, ACrossingIsNeverLeftHalfDone) {
  He->GoTo(PointAt({18, 0, 0}));
  Wait([&] { return Root->Position().x > 11; });
  He->GoTo(PointAt({5, 0, 0}));  // he turns round on the other side
  // Although the new goal lies behind him, he has to reach the far end first. Only then does the
  // next wait see him come back below 11.5.
  Wait([&] { return Root->Position().x > 13.4f; });
  Wait([&] { return Root->Position().x < 11.5f; });

  // He is now on his way back, so the end he was heading for is 9.5, and that is where he is put.
  // This costs one line in the log; the crossings before it cost none.
  Root->SetActive(false);
  Root->SetActive(true);
  EXPECT_EQ(Logged.Count("Линк прерван"), 1);
  EXPECT_NEAR(Root->Position().x, 9.5f, 0.1f);
  He->GoTo(PointAt({5, 0, 0}));
  WaitForArrival();
  EXPECT_NEAR(Root->Position().x, 5, 0.06f);

  He->GoTo(PointAt({18, 0, 0}));
  Wait([&] { return Root->Position().x > 11; });
  // This time he was heading for 18, so taking him over puts him at the other end, 13.5, with no
  // frame in between.
  Motion->BeginManualControl();
  EXPECT_NEAR(Root->Position().x, 13.5f, 0.1f);
  Motion->EndManualControl();

  He->GoTo(PointAt({5, 0, 0}));
  Wait([&] { return Root->Position().x < 12; });
  // Death interrupts the way back. Half a second later he is revived, and within three seconds he
  // must have come off the link on the near side, at 9.5 or beyond.
  Root->Get<Life>()->End();
  RunFor(0.5f);
  Root->Get<Life>()->Revive();
  RunFor(3);
  EXPECT_LT(Root->Position().x, 9.6f);
}

// Who clears him away, or has him get up elsewhere, need not know that he died over a gap.
TEST_F(Moving, OthersRunPastHimAndOverHimOnceHeHasFallen) {
  // The order matters: he is alive in the first pass and stays dead from the second on. The other
  // agent runs from z = -6 to z = 6 straight through the place where he stands.
  for (const bool hasFallen : {false, true}) {
    if (hasFallen) Root->Get<Life>()->End();
    RunFor(0.1f);
    auto* other = Object::Create("Other")->Add<engine::NavAgent>();
    other->Warp({0, 0, -6});
    other->SetDestination({0, 0, 6});
    float aside = 0;
    // Keeps the largest sideways step over 300 frames. Around a standing man the other must swerve
    // by 0.05 m or more; over a fallen one he runs straight.
    for (int i = 0; i < 300; ++i) Frame::Run(), aside = std::max(aside, std::abs(other->Self()->Position().x));
    EXPECT_EQ(aside < 0.05f, hasFallen) << aside;
    // Otherwise the first runner would still be standing at z = 6, the goal of the second, and
    // could push him aside.
    Object::Destroy(other->Self());
  }
}

// After such a death whoever clears him away may place him anywhere, so nothing of the crossing
// may remain to pull him back. The second pass also switches his object off and on while he is
// dead.
TEST_F(Moving, WhoDiesInACrossingIsDoneWithIt) {
  for (const bool switchedOff : {false, true}) {
    SCOPED_TRACE(switchedOff);
    He->GoTeleport(PointAt({5, 0, 0}));
    RunFor(0.5f);
    He->GoTo(PointAt({18, 0, 0}));
    Wait([&] { return Root->Position().x > 11; });
    Root->Get<Life>()->End();
    Motion->Disable();
    RunFor(0.5f);
    if (switchedOff) {
      Root->SetActive(false);
      Root->SetActive(true);
    }
    Motion->Enable();
    Root->Get<Life>()->Revive();
    Root->Get<NavAgent>()->Warp({-5, 0, 0});
    RunFor(0.5f);
    // Half a second after the warp he still stands at x = -5. A crossing that had lived on would
    // have drawn him back towards the link.
    EXPECT_NEAR(Root->Position().x, -5, 0.1f);
    He->GoTo(PointAt({0, 0, 0}));
    WaitForArrival();
    EXPECT_NEAR(Root->Position().x, 0, 0.1f);
  }
  // Switching a living man off on a link logs an interruption. Here the crossing had already ended
  // with his death, so even the pass that switches him off logs nothing.
  EXPECT_FALSE(Logged.Has("Линк прерван"));
}

// --- cover -----------------------------------------------------------------------------------------------------------

using Covering = Moving;

TEST_F(Covering, ATeleportTakesTheCoverAtOnce) {
  // The offset is added to the cover's own direction: 90 + 20 gives the 110 degrees expected
  // below.
  He->Body->AnimatorLayersConfig->SitLeft.EnterRotationOffset = 20;
  WayPoint* cover = Heeded(CoverAt({2, 0.3f, 3}, ShelterType::Sit, DirectionType::Left, 90));
  He->GoTeleport(cover);
  // No frame has run yet, so the teleport does all of it within the call. It ends in "teleported"
  // instead of "arrived", and "enter" comes before that.
  EXPECT_EQ(Heard, (Lines{"prepare", "last steps", "enter", "teleported"}));
  EXPECT_TRUE(Cover->IsInShelter(cover->ChildShelter.Get()));
  EXPECT_EQ(Playing(0), "Cover.SitLeft");
  RunFor(0.5f);
  EXPECT_EQ(Root->Position(), (Vec3{2, 0.3f, 3}));
  EXPECT_NEAR(Root->Angles().y, 110, 0.01f);
}

// The table ties each pairing of type and direction to the animation and aim pose it must lead to.
// Some share one: a sitting cover with direction Up uses the right-hand pose, a standing one with
// Up the empty pose.
TEST_F(Covering, EveryKindOfCoverLetsHimShoot) {
  using enum Shelter::ShelterType;
  using enum Shelter::DirectionType;
  struct Case {
    ShelterType Type;
    DirectionType Direction;
    const char* State;
    AimPoseTypes Aim;
  };
  for (Case each : {Case{Stay, Left, "Cover.StandLeft", AimPoseTypes::CoverStandLeft},
                    {Stay, Right, "Cover.StandRight", AimPoseTypes::CoverStandRight},
                    {Stay, Up, "Cover.Empty", AimPoseTypes::CoverEmpty},
                    {Sit, Left, "Cover.SitLeft", AimPoseTypes::CoverSitLeft},
                    {Sit, Right, "Cover.SitRight", AimPoseTypes::CoverSitRight},
                    {Sit, Up, "Cover.SitRight", AimPoseTypes::CoverSitRight},
                    {Empty, Left, "Cover.Empty.Out", AimPoseTypes::CoverEmpty},
                    {Idle, Left, "Cover.Idle", AimPoseTypes::CoverIdle}}) {
    SCOPED_TRACE(each.State);
    // Each cover stands 1 m further along z than he does, so he enters it straight out of the one
    // before and the changes between kinds are tested too.
    He->GoTo(CoverAt({0, 0, Root->Position().z + 1}, each.Type, each.Direction));
    WaitForArrival();
    RunFor(1);
    EXPECT_EQ(Playing(0), each.State);
    EXPECT_EQ(Combat->ResolveAimPoseType(), each.Aim);
    // Only in the Idle cover is the left hand taken off the weapon, and yet he must be able to
    // shoot from there as well.
    EXPECT_EQ(IK->IsLeftHandEnabled, each.Type != Idle);
    Rifle->SetBullets(30);
    Fire(true);
    EXPECT_LT(Wait([&] { return Rifle->Bullets() < 30; }), 0.7f);
    Fire(false);
  }
}

TEST_F(Covering, ACutsceneThatBeginsOnHisArrivalFindsHimInIt) {
  // Clear also drops the subscriptions made in the fixture and by the cover. The scene's handler
  // is added first and Init then subscribes the cover anew, which puts it behind. "arrived" is no
  // longer heard here, so the test waits for the cover itself.
  Motion->DestinationEvent.Clear();
  Motion->DestinationEvent.Add(nullptr, [this] { He->PrepareToCutscene(); });  // as a scene's calls: before the cover's
  Cover->Init(He.Get());
  He->GoTo(CoverAt({0, 0, 3}));
  Wait([&] { return Cover->InCover(); });
}

TEST_F(Covering, HeTurnsIntoItBeforeHeIsInIt) {
  WayPoint* cover = Heeded(CoverAt({0, 0, 3}, ShelterType::Stay, DirectionType::Right, 90));
  He->GoTo(cover);
  // "arrived" is told while the turn into the cover is still to be made, which is the stretch this
  // test looks at.
  Wait([&] { return Heard.back() == "arrived"; });
  Fire(true);
  EXPECT_TRUE(Cover->IsControllingRotation());
  // The trigger is held all through the turn, yet the wish to lean out must not get through before
  // he is in. The turn of 90 degrees takes 90 / 360 = 0.25 s.
  EXPECT_NEAR(Wait([&] {
                EXPECT_FALSE(Combat->LookOut->ActionInput);
                return Cover->InCover();
              }),
              90 / 360.f, 0.03f);
  EXPECT_NEAR(Root->Angles().y, 90, 0.01f);
}

TEST_F(Covering, HeTurnsWithTheAnimationWhereItsDataSaySo) {
  auto& data = He->Body->AnimatorLayersConfig->SitLeft;
  data.EnterAnimationTurnAngle = 180;
  data.EnterAnimationTurnEndNormalizedTime = 0.1f;
  // The cover lies where he already stands, so the turn into it is the only one that gets summed
  // up.
  He->GoTo(CoverAt({}, ShelterType::Sit, DirectionType::Left, 30));
  float turned = 0, yaw = 0;
  Wait([&] {
    // Adds up the small signed turns between looks. Comparing only the first and last yaw would
    // give +30 for this turn as well as for the short one, since -330 and +30 end in the same
    // direction.
    turned += DeltaAngle(std::exchange(yaw, Root->Angles().y), Root->Angles().y);
    return Cover->InCover();
  });
  EXPECT_NEAR(turned, -330, 0.6f);  // to the cover's side, the long way round
}

TEST_F(Covering, TheTurnsArithmetic) {
  using Turns = HumanoidCoverController;
  using enum Shelter::DirectionType;
  struct Case {
    DirectionType Side;
    float Start, Target, Snap;  // from the cover's front
    float FrontLimit;           // 0: not through the front
    float Turn;
  };
  // Without the front, Left turns in the negative direction and Right in the positive. From -30 to
  // 0 on the Left is 30 degrees the wrong way: a snap of 45 swallows it, giving 0, while a snap of
  // 20 sends him round by -330. Up takes the short way. Through the front, -170 to 20 is 190
  // degrees: within a limit of 190 it stands, but a limit of 185 turns it into 190 - 360 = -170.
  const Case cases[] = {{Left, -30, 0, 45, 0, 0},       {Left, -30, 0, 20, 0, -330}, {Left, 30, 0, 45, 0, -30},
                        {Right, 30, 0, 20, 0, 330},     {Up, 30, 0, 0, 0, -30},      {Left, -170, 20, 0, 190, 190},
                        {Left, -170, 20, 0, 185, -170}, {Left, 50, 20, 45, 180, 0},  {Left, 50, 20, 10, 180, -30},
                        {Left, 5, 20, 45, 180, 15}};
  for (const Case& each : cases) {
    Turns::CoverData data;
    data.EnterRotationOffset = each.Target;
    data.EnterWrongDirectionSnapAngle = each.Snap;
    data.UseFrontSideTurn = each.FrontLimit > 0;
    data.MaxFrontSideTurnAngle = each.FrontLimit;
    Shelter* shelter = CoverAt({}, ShelterType::Stay, each.Side, 100)->ChildShelter.Get();
    // The shelter faces 100 degrees and the start is counted from there, so the result must depend
    // on the difference and not on the absolute yaw.
    EXPECT_NEAR(Turns::GetAnimatedEnterYawDelta(shelter, data, 100 + each.Start), each.Turn, 0.01f) << &each - cases;
  }

  Turns::CoverData data;
  // Even with empty data the duration stays above zero.
  EXPECT_FLOAT_EQ(Turns::GetDirectEnterDuration(data, 90), 0.01f);  // nothing filled in
  data.EnterTurnAnglePerSecond = 180;
  data.EnterTurnMinTime = 0.2f;
  data.EnterTurnMaxTime = 0.4f;
  // At 180 degrees a second, 90 degrees would take 0.5 s and is cut to the maximum of 0.4; -54
  // takes 0.3 whatever its sign; 1 degree would take under 0.01 s and is raised to the minimum of
  // 0.2.
  for (auto [degrees, seconds] : {std::pair{90.f, 0.4f}, {-54, 0.3f}, {1, 0.2f}})
    EXPECT_FLOAT_EQ(Turns::GetDirectEnterDuration(data, degrees), seconds);
}

TEST_F(Covering, AShelterHearsOfHisLeavingOnlyIfItHeardOfHisComing) {
  WayPoint* cover = Heeded(CoverAt({0, 0, 3}, ShelterType::Sit, DirectionType::Left, 170));
  // Both moments come before "enter". Called away at either, he has not been announced to the
  // shelter, so it must hear neither "enter" nor "exit", and the animator must have left
  // CoverMode.
  for (const char* moment : {"last steps", "arrived"}) {
    He->GoTo(cover);
    Wait([&] { return Heard.back() == moment; });
    He->GoTo(PointAt({}));
    WaitForArrival();
    EXPECT_FALSE(Body->GetBool("CoverMode"));
  }
  EXPECT_EQ(std::ranges::count(Heard, "enter") + std::ranges::count(Heard, "exit"), 0);

  // Now he is sent away from inside the shelter's own EnterEvent, while the entry is still being
  // told. It has heard of his coming, so it must hear of his leaving, and just once.
  cover->EnterEvent.Add(nullptr, [&](Object*) { He->GoTo(PointAt({})); });
  He->GoTo(cover);
  Wait([&] { return std::ranges::count(Heard, "enter") == 1; });
  WaitForArrival();
  EXPECT_EQ(std::ranges::count(Heard, "exit"), 1);
  EXPECT_LT(Root->Position().Length(), 0.06f);
}

TEST_F(Covering, SentThereByTwoAtOnceHeArrives) {
  WayPoint* here = CoverAt({});
  He->GoTo(CoverAt({0, 0, 5}));
  // Cancelling the first way sends him to the same cover from within the second GoTo, so the two
  // commands are nested. The inner one must not leave the outer one hanging.
  Motion->CancelEvent.Add(nullptr, [&] { He->GoTo(here); });
  He->GoTo(here);
  RunFor(1);
  EXPECT_TRUE(Cover->IsInShelter(here->ChildShelter.Get()));
}

TEST_F(Covering, SentToWhereHeIsHeStaysInIt) {
  WayPoint* cover = Heeded(CoverAt({0, 0, 3}));
  He->GoTeleport(cover);
  Heard.clear();
  He->GoTo(cover);
  Wait([&] {
    EXPECT_TRUE(Cover->InCover());
    return !Motion->InProcess();
  });
  // The command runs its course without "move", "exit" or a second "enter": he stays in the cover
  // from the first look to the last.
  EXPECT_EQ(Heard, (Lines{"prepare", "last steps", "arrived"}));
}

TEST_F(Covering, StoppedWhileHeLeavesItHeCanStillShoot) {
  He->GoTeleport(CoverAt({0, 0, 3}));
  He->GoTo(PointAt({5, 0, 3}));
  // No frame has passed since the GoTo, so he is stopped right at the start of leaving. Combat
  // must not stay blocked by a departure that won't be finished.
  Motion->ForceStop();
  Fire(true);
  EXPECT_LT(Wait([&] { return Rifle->Bullets() < 30; }), 1);
}

TEST_F(Covering, ItCarriesHimUntilHeDies) {
  WayPoint* cover = Heeded(CoverAt({0, 0, 3}));
  Shelter* shelter = cover->ChildShelter.Get();
  shelter->AttachActorTransform = shelter->DisableMotion = true;
  auto* setter = Object::Create("Setter")->Add<HumanoidShelterSetter>();
  setter->Target = He;
  setter->Shelter = shelter;
  setter->ForceShelterApply = true;
  Frame::Run();
  // DisableMotion holds him in the shelter, so this command has no effect: it adds nothing to
  // Heard, and he is found with the cover and not on his way to the origin.
  He->GoTo(PointAt({}));
  cover->Self()->SetPosition({30, 2, 3});
  RunFor(0.5f);
  EXPECT_EQ(Root->Position(), (Vec3{30, 2, 3}));

  Hear(Cover->ExitCoverEvent, "out of cover");
  Root->Get<Life>()->End();
  // The setter puts him in without a way, so no motion events are heard. The shelter is left and
  // he is detached from it at the moment of death, but "out of cover" follows only by the next
  // frame.
  EXPECT_EQ(Heard, (Lines{"enter", "exit"}));
  EXPECT_EQ(Root->Parent(), nullptr);
  Frame::Run();
  EXPECT_EQ(Heard.back(), "out of cover");
}

// --- leaning out -----------------------------------------------------------------------------------------------------

using LookingOut = Drill;

// "out" is told only when he is fully out. From then on IsLookOut holds while he draws back, so it
// can't flicker halfway; if he turns back before he is out, neither event is told.
TEST_F(LookingOut, OutIsLatchedAndTurningBackNeverGoesFurtherOut) {
  const LookOutController& lookOut = *Combat->LookOut;
  Combat->LookOut->LookOutEvent.Add(nullptr, [&](bool out) { Heard.push_back(out ? "out" : "hidden"); });
  He->GoTeleport(CoverAt({}));
  He->Input->SetLookOut(true);
  Wait([&] { return lookOut.LookOutValue() > 0.5f; });
  He->Input->SetLookOut(false);
  Frame::Run();
  float last = lookOut.LookOutValue();
  Wait([&] {
    // Both reads give the same current value and exchange returns the previous one, so this
    // compares each look with the last in whatever order the arguments are evaluated.
    EXPECT_LE(lookOut.LookOutValue(), std::exchange(last, lookOut.LookOutValue()));
    return !lookOut.IsTransition();
  });
  EXPECT_EQ(Heard, Lines{});

  He->Input->SetLookOut(true);
  Wait([&] { return lookOut.IsLookOut(); });
  He->Input->SetLookOut(false);
  Wait([&] { return lookOut.LookOutValue() < 0.3f; });
  EXPECT_TRUE(lookOut.IsLookOut());
  // The lock comes while he is drawing back, below 0.3. A second later the list still holds the
  // one "out": he has neither been reported hidden nor come out a second time.
  He->Input->LookOutLock = true;
  RunFor(1);
  EXPECT_EQ(Heard, Lines{"out"});
}

TEST_F(LookingOut, HisRootTakesTheCoversStepAndComesBack) {
  std::unique_ptr<MotionDataSO> step(static_cast<MotionDataSO*>(Types::Of<MotionDataSO>().Make()));
  // The step is half a metre to his left. In a cover facing 90 degrees his left points along +z,
  // which makes {1, 0, 1} into {1, 0, 1.5}.
  step->SetBakedData(0.3f, 30, {{}, {{-0.5f, 0, 0}, {}}});
  He->Body->AnimatorLayersConfig->SitLeft.LookOutMotion = step.get();
  He->GoTeleport(CoverAt({1, 0, 1}, ShelterType::Sit, DirectionType::Left, 90));
  auto lean = [&](bool out) {
    He->Input->SetLookOut(out);
    RunFor(1);
    return Root->Position();
  };
  EXPECT_LT(Distance(lean(true), {1, 0, 1.5f}), 0.001f);
  EXPECT_EQ(lean(false), (Vec3{1, 0, 1}));
  lean(true);
  // Switching the controller off while he leans out must give the step back at once, or his root
  // would stay beside the cover.
  Combat->LookOut->SetEnabled(false);
  EXPECT_EQ(Root->Position(), (Vec3{1, 0, 1}));
  Combat->LookOut->SetEnabled(true);
  lean(true);
  Cover->ExitCover();
  EXPECT_LT(Distance(lean(false), {1, 0, 1.5f}), 0.001f);  // he leaves from where he is
}

}  // namespace
