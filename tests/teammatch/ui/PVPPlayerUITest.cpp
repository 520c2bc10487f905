/*
 * Drives the order buttons and target markers as a player would: a helper brings the match into a
 * known situation, the test waits until a button can be tapped, taps it and watches where the
 * fighter goes. The orders' state is checked beside the buttons, because a button may still be
 * fading or locked when the state has changed. Waiting for a state or a button comes before each
 * tap, as both need some frames to follow the match.
 */
#include "tests/teammatch/ui/MatchHud.h"

// The orders that the player is offered, and the markers.
struct MatchOrders : MatchHud {
  // Nobody is left to fight, and S0 leads to the goal.
  void BeSentOn() {
    // With a target in the match there is somewhere to advance to; the test without a goal leaves
    // this out.
    Manager->Targets = {Scenes::FindObject("/Middle")};
    Move("S0", {-2, 0, -2}, 0);
    Kill(Foe);
    Kill(Rival);
    Put(Me, "S1");
    Wait([&] { return Tappable("*Move"); });
  }

  // Outside the picture, at N3, and the player's fighter doesn't turn there by itself.
  void SeeFoeToChoose() {
    Open();
    Me->AllowAutoAttackOutsideCurrentAngles = false;
    Foe->BotDecisionsEnabled = false;
    Kill(Rival);
    Put(Foe, "N3");
    Put(Me, "S0");
    WaitFor(State::ChooseTarget);
  }
  // Full alpha is asked for as well, so a marker that is still fading in or out doesn't count.
  static bool IsFoeMarked() {
    const Object* marker = In("*PVP Target Marker");
    return marker->Active() && marker->Get<CanvasGroup>()->Alpha == 1;
  }

  // Foe fires past the player's wall, and there is no other cover.
  void BeFlanked() {
    Open();
    Move("N0", {-14, 0, -8}, 90);
    Put(Me, "S1");
    HoldFire();
    Put(Foe, "N0");
    // S1 alone stays enabled, so a test that wants him to have somewhere to go must enable another
    // point itself.
    for (const Ref<PVPWaypointSettings>& point : Manager->NavigationPoints) point->SetEnabled(point == Point("S1"));
    Foe->AssignCombatTarget(Me.Get());
    WaitFor(State::Cover);
  }
};

TEST_F(MatchOrders, NobodyInSightMeansOnwards) {
  Open();
  BeSentOn();
  EXPECT_EQ(Orders->CurrentState(), State::Advance);
  EXPECT_FALSE(In("*Cover")->Active() || In("*Grenade")->Active());
  TapOn("*Move");
  EXPECT_EQ(Orders->CurrentState(), State::Moving);
  Wait([&] { return NameOf(Me->CurrentNavigation) == "S0"; });
  // The button follows the new order only in the next frame.
  Frame::Run();
  EXPECT_FALSE(In("*Move")->Active());
}

TEST_F(MatchOrders, WhoHasATargetMovesCloserOrAsideAndHoldsOnAsThatOneFalls) {
  Open();
  Me->EnablePlayerCombatSideMovement = true;
  Move("S0", {-2, 0, -2}, 0);
  Kill(Rival);
  Put(Foe, "N1");
  Put(Me, "S1");
  Wait([&] { return Tappable("*Move") && Tappable("*Right"); });
  EXPECT_EQ(Orders->CurrentState(), State::Combat);
  Kill(Foe);
  // The combat orders outlast the target for a moment: at 0.2 s they still stand, though the side
  // button is locked, and by 0.7 s they have become Advance.
  RunFor(0.2f);
  EXPECT_EQ(Orders->CurrentState(), State::Combat);
  EXPECT_FALSE(In("*Right")->Get<Button>()->Interactable);
  RunFor(0.5f);
  EXPECT_EQ(Orders->CurrentState(), State::Advance);
  EXPECT_TRUE(Tappable("*Move")) << "it flickers";
  TapOn("*Move");
  Wait([&] { return Me->IsMoving(); });
}

TEST_F(MatchOrders, WhatHeIsToldWhileTheMatchTurnsHimHeDoesThen) {
  Open();
  BeSentOn();
  PVPNavigationResult aside = Me->CurrentNavigation;
  // Half a unit off the same point is enough to make him walk by the match's will and not the
  // player's. The tap falls into that walk and must still take him to S0.
  aside.PointPose.Position.x += 0.5f;
  Me->ApplyNavigation(aside);
  RunFor(0.1f);
  ASSERT_TRUE(Me->IsMoving());
  TapOn("*Move");
  Wait([&] { return NameOf(Me->CurrentNavigation) == "S0"; });
}

TEST_F(MatchOrders, WhereNothingLeadsOnMoveLeadsToAnyOtherCover) {
  Open();  // it has no goal
  Kill(Foe);
  Kill(Rival);
  Put(Me, "S1");
  Wait([&] { return Tappable("*Move"); });
  TapOn("*Move");
  Wait([&] { return Me->IsMoving(); });
}

TEST_F(MatchOrders, HeMayGoOnWhileTheMatchWaitsForHisEnemyToStand) {
  SeeFoeToChoose();
  // Foe gets chosen and then sent off to N0, so the player has a target that he can't fight yet;
  // Move must be offered in that state too.
  Me->AssignCombatTarget(Foe.Get());
  Foe->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("N0")));
  WaitFor(State::Hidden);
  Wait([&] { return Tappable("*Move"); });
  TapOn("*Move");
  Wait([&] { return Me->IsMoving(); });
}

TEST_F(MatchOrders, AGrenadeBesideHimComesBeforeAnyEnemy) {
  Open();
  Put(Foe, "N1");
  Put(Me, "S1");
  // Move has to be on offer first, or its absence below would prove nothing about the grenade.
  Wait([&] { return Tappable("*Move"); });
  Object* frag = Scenes::FindObject("/Frag");
  frag->SetPosition(He->Self()->Position());
  frag->SetActive(true);
  Wait([&] { return Tappable("*Grenade"); });
  EXPECT_FALSE(In("*Move")->Active());
  TapOn("*Grenade");
  Wait([&] { return Me->IsMoving(); });
  EXPECT_FALSE(In("*Grenade")->Active());
}

TEST_F(MatchOrders, WhoComesToWhereAGrenadeLiesIsToldToRun) {
  Open();
  Object* frag = Scenes::FindObject("/Frag");
  frag->SetPosition(Point("S1")->Self()->Position());
  frag->SetActive(true);
  // The grenade is at rest before he arrives, so the warning can't depend on his being there when
  // it lands.
  Wait([&] { return frag->Get<PVPGrenadeTracker>()->HasLanded(); });
  Put(Me, "S1");
  RunFor(0.4f);
  EXPECT_TRUE(Tappable("*Grenade"));
}

TEST_F(MatchOrders, ATapThatComesAsTheGrenadeHasGoneSendsHimNowhere) {
  Open();
  BeSentOn();
  Object* frag = Scenes::FindObject("/Frag");
  frag->SetPosition(He->Self()->Position());
  frag->SetActive(true);
  Wait([&] { return Tappable("*Grenade"); });
  frag->SetActive(false);
  Wait([&] { return In("*Move")->Active(); });
  // Move has only just come back in place of Grenade, so this tap was meant for the other button
  // and must do nothing; the same tap half a second later counts.
  TapOn("*Move");
  RunFor(0.5f);
  EXPECT_FALSE(Me->IsMoving());
  TapOn("*Move");
  Wait([&] { return Me->IsMoving(); });
}

TEST_F(MatchOrders, TheOrderToChangeCoverBlinks) {
  BeFlanked();
  // Ten samples 0.05 s apart cover half a second; the lowest and highest alpha must differ by more
  // than 0.2.
  float least = 1, most = 0;
  for (int i = 0; i < 10; ++i) {
    RunFor(0.05f);
    const float alpha = In("*Cover")->Get<engine::Image>()->Color.a;
    least = std::min(least, alpha);
    most = std::max(most, alpha);
  }
  EXPECT_GT(most - least, 0.2f);
}

TEST_F(MatchOrders, HitFromTheSideHeTakesASaferCoverOrElseAnother) {
  for (const bool isSafer : {true, false}) {
    SCOPED_TRACE(isSafer);
    BeFlanked();
    Point("S3")->SetEnabled(true);  // Foe would hit the player there, too
    Move("S2", {0, 0, -15}, -90);
    // S2 is the safer cover. With it he must pass over S3; without it S3 has to do, though he can
    // be hit there.
    Point("S2")->SetEnabled(isSafer);
    ASSERT_TRUE(Tappable("*Cover"));
    TapOn("*Cover");
    Wait([&] { return Me->IsMoving(); });
    EXPECT_EQ(NameOf(Me->CurrentNavigation), isSafer ? "S2" : "S3");
  }
}

TEST_F(MatchOrders, TheButtonsMakeRoomForTheAimingThumb) {
  Open();
  BeSentOn();
  // Taken while the button is shown, so that the same pixel can be probed after it has gone.
  const Vec2 place = Ui::CenterOf(In("*Move")).Pixel;
  Fire(true);
  RunFor(0.05f);
  EXPECT_EQ(Ui::At(place), nullptr);  // at once, though it still fades
  RunFor(0.2f);
  EXPECT_EQ(In("*Move")->Get<CanvasGroup>()->Alpha, 0);
  Fire(false);
  Wait([&] { return In("*Move")->Get<CanvasGroup>()->Alpha == 1; });
  EXPECT_EQ(Ui::At(place), In("*Move"));
  In("*Move")->SetActive(false);
  EXPECT_EQ(Ui::At(place), In("*Plates")) << "a tap that comes too late fires";
  Frame::Run();
  Orders->SetEnabled(false);
  EXPECT_FALSE(In("*Move")->Active());
}

TEST_F(MatchOrders, EnemiesToTheSideCanBeChosen) {
  SeeFoeToChoose();
  RunFor(0.6f);
  Object* marker = In("*PVP Target Marker");
  Object* arrow = marker->Find("Offscreen Direction");
  // A camera of the test's own, where the real one stands but aimed straight at Foe, must put his
  // marker in the centre of the picture, at {270, 600}.
  Object* eye = Object::Create("Eye");
  eye->SetPosition(MainCameraSM::Instance->RenderCamera()->Self()->Position());
  eye->LookAt(Foe->AimPosition());
  Orders->PlayerCamera = eye->Add<Camera>();
  Frame::Run();
  EXPECT_LT((marker->Position() - Vec3{270, 600, 0}).Length(), 2);
  EXPECT_FALSE(arrow->Active());

  // Turned 170 degrees to the right, the camera has Foe 170 degrees to its left, so the marker
  // goes to the left edge and its arrow points that way.
  eye->SetRotation(eye->Rotation() * Quat::Euler(0, 170, 0));  // now Foe is behind, a little to the left
  Frame::Run();
  EXPECT_TRUE(arrow->Active());
  EXPECT_LT(marker->Position().x, 90);
  EXPECT_LT(arrow->Up().x, -0.9f);
  Orders->PlayerCamera = nullptr;
  Frame::Run();

  TapOn("*PVP Target Marker");
  EXPECT_EQ(Me->CombatTarget, Foe);
  EXPECT_TRUE(Me->HasUISelectedTarget);
  RunFor(0.25f);
  // Half faded after 0.25 s, so it must be gone 0.3 s later.
  EXPECT_NEAR(marker->Get<CanvasGroup>()->Alpha, 0.5f, 0.1f);
  RunFor(0.3f);
  EXPECT_FALSE(marker->Active());
}

TEST_F(MatchOrders, WithAGrenadeInHandNoMarkerTakesTheTouchThatThrowsIt) {
  SeeFoeToChoose();
  He->EquipController->SelectWeapon(2);
  // The change of weapon takes time, and the marker is judged only once the throwable is in hand.
  Wait([&] { return He->WeaponController->Context.IsThrowType(); });
  RunFor(0.5f);
  EXPECT_FALSE(In("*PVP Target Marker")->Active());
  He->EquipController->SelectWeapon(0);
  Wait([&] { return IsFoeMarked(); });
}

TEST_F(MatchOrders, TheFlagsMarkerHidesNobodyWhomHeSees) {
  Open(R"("FlagCaptureZone": "/Flag")", FlagAt("[0, 0, 0]"));
  Put(Rival, "N2");
  Put(Me, "S2");
  const engine::Image* sign = In("*FlagMarker")->GetInChildren<engine::Image>();
  EXPECT_EQ(sign->Color.a, 1);
  // Moves the flag right below Rival, so that its sign gets in the way of the view of him and has
  // to turn more than half transparent.
  Scenes::FindObject("/Flag")->SetPosition(Rival->AimPosition() - Vec3::Up * 4);
  Frame::Run();
  EXPECT_LT(sign->Color.a, 0.5f);
}
