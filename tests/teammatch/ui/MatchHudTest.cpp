#include "characters/feedback/HumanoidOverheadViews.h"
#include "characters/humanoid/HumanoidMotionNav.h"
#include "characters/rig/HumanoidBody.h"
#include "core/events/GameEvents.h"
#include "core/time/GameTime.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Inspection.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "missions/scripting/SimpleTimer.h"
#include "player/cameras/GuardedCamera.h"
#include "player/character/PlayerTargetSelector.h"
#include "player/controls/PlayerControllsUI.h"
#include "teammatch/manager/PVPFlagCaptureZone.h"
#include "teammatch/ui/PVPKillLogUI.h"
#include "teammatch/ui/PVPMatchClockUI.h"
#include "teammatch/ui/PVPMatchStatsUI.h"
#include "teammatch/ui/PVPPlayerUI.h"
#include "teammatch/ui/SignRoom.h"
#include "tests/teammatch/Match.h"

// What the player sees of a match, on the HUD as it ships.
struct MatchHud : MatchTest {
  using State = PVPPlayerUI::ControlState;

  void Open(std::string_view set = "", std::string_view more = R"({ "name": "More" })") {
    MatchTest::Open(set, format(R"({{ "name": "MatchHud", "template": "match/hud/canvas",
                                      "set": {{ "Safe/Flag:PVPFlagCaptureUI": {{ "_manager": "/Level" }} }} }},
      {{ "name": "Frag", "active": false, "components": [ {{ "type": "PVPGrenadeTracker", "OwnerManager": "/Level" }} ] }}, {})",
                                more));
    Orders = At<PVPPlayerUI>("/MatchHud/Safe/Orders");
    Health->DamageInShelter = Health->DamageOutOfShelter = false;
  }
  static std::string FlagAt(std::string_view place) {
    return format(R"({{ "name": "Flag", "at": {}, "components": [
                        {{ "type": "BoxCollider", "Size": [3, 4, 3] }}, {{ "type": "Rigidbody" }},
                        {{ "type": "PVPFlagCaptureZone", "Manager": "/Level", "Flag": "Cloth" }} ],
                        "objects": [ {{ "name": "Cloth" }} ] }})",
                  place);
  }
  static Object* In(std::string_view path) {
    Object* object = Scenes::FindObject("/MatchHud")->Find(path);
    if (!object) throw std::runtime_error("no " + std::string(path));
    return object;
  }
  static std::string TextOf(std::string_view path) { return In(path)->Get<Text>()->Value; }
  static bool Tappable(std::string_view path) { return Ui::CenterOf(In(path)).Tappable; }
  static void TapOn(std::string_view order) {
    engine::Input::Press(1, Ui::CenterOf(In(order)).Pixel);
    Frame::Run();
    engine::Input::Release(1);
    Frame::Run();
  }
  void WaitFor(State state) {
    Wait([&] { return Orders->CurrentState() == state; });
  }

  // Nobody is left to fight, and a new point may lead to his goal.
  void LeaveOnlyTheWayOn() {
    Manager->CollectScenePoints();
    Manager->Targets = {Scenes::FindObject("/Middle")};
    Kill(Foe);
    Kill(Rival);
  }
  void BeSentOn() {
    LeaveOnlyTheWayOn();
    Put(Me, "S1");
    Wait([&] { return Tappable("*Advance"); });
  }
  void BeSentOnAsHeArrives() {
    Open();
    Move("S0", {-2, 0, -2}, 0);
    LeaveOnlyTheWayOn();
    Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S1")));
    Wait([&] { return Tappable("*Advance"); });
  }

  // MOVE leads to S0, for Friend holds S2 on the straight way.
  void BeSentAside() {
    Open(R"("LimitMovementToObjectiveSpawnDistance": false)");
    Move("S0", {-5, 0, -3.5f}, 55);
    Move("S2", {-1, 0, -2}, 0);
    ASSERT_TRUE(Manager->Places->TryReservePoint(Friend.Get(), Point("S2")->Waypoint->Id()));
    BeSentOn();
  }

  void FightWithAWayToTheLeft(std::string_view from) {
    Open();
    Me->EnablePlayerCombatSideMovement = true;
    Put(Foe, "N1");
    Put(Me, from);
    Put(Friend, "S3");
    WaitFor(State::Combat);
    Wait([&] { return Tappable("*Left"); });
  }

  // MOVE leads to S0.
  void BeSentOnBesideFriend() {
    Open();
    Move("S0", {-2, 0, -2}, 0);
    Move("S3", {-5, 0, -3}, 0);
    Put(Friend, "S2");
    BeSentOn();
  }
  // He is told to move on to S0, and Friend runs past there.
  void BeHeldUp() {
    BeSentOnBesideFriend();
    Friend->CurrentNavigation.PointPose.Position = {-1, 0, -2};
    TapOn("*Advance");
  }
  void LetThrough() { Friend->CurrentNavigation.PointPose.Position = Point("S2")->Self()->Position(); }

  // Outside the picture, at N3 or there, with the controls as they ship.
  void OpenWithFoeToChoose(std::optional<Vec3> there = {}) {
    Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
    Me->AllowAutoAttackOutsideCurrentAngles = false;  // he doesn't turn by himself
    Foe->BotDecisionsEnabled = false;
    Kill(Rival);
    if (there) Move("N3", *there, 0);
    Put(Foe, "N3");
    Put(Me, "S0");
    WaitFor(State::ChooseTarget);
  }

  // He sees Rival, and Foe stands outside the picture. They hold their fire.
  void HideWhileFoeStandsAside() {
    Health->DamageInShelter = true;
    Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
    Put(Rival, "N3");
    Put(Foe, "N1");  // 34 degrees to his left
    Put(Me, "S3");
  }
  // With the controls; gives where he stands then.
  uint32_t FaceRivalWhileFoeStandsAside() {
    Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
    HideWhileFoeStandsAside();
    Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Rival; });
    return Me->CurrentWaypoint.Id();
  }
  void DrawFingerOntoTheSignOfFoe() {
    ShootPast(Foe);
    RunFor(0.5f);
    Frame::Run();
    const Vec2 sign = Ui::CenterOf(In("*Flanked/From")).Pixel;
    engine::Input::Press(1, sign - Vec2{0, 150});
    RunFor(0.3f);
    engine::Input::MoveTo(1, sign);
  }
  void AimWhileFoeStandsAside() {
    Open();
    HideWhileFoeStandsAside();
    Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Rival; });
    Fire(true);
    Wait([&] { return Me->Placement->IsPlayerExposed(); });
  }

  static bool IsFoeMarked() {
    const Object* marker = In("*PVP Target Marker");
    return marker->Active() && marker->Get<CanvasGroup>()->Alpha == 1;
  }

  // He sees both, with the controls as they ship. They hold their fire.
  void SeeBoth() {
    Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
    Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
    Move("S1", {0, 0, -6}, 0);  // between them
    Put(Foe, "N1");
    Put(Rival, "N2");
    Put(Me, "S1");
  }

  // Foe is in the picture, but outside his window. Gives the middle of the marker on him.
  Vec2 SeeFoeToChoose() {
    SeeBoth();
    Me->AllowAutoAttackOutsideCurrentAngles = false;
    Me->LeftShelterAttackAngles = Me->RightShelterAttackAngles = {1, 1};
    Kill(Rival);
    WaitFor(State::ChooseTarget);
    Wait([&] {
      return Me->Placement->ShowsOrDucks(*Foe) && In("*PVP Target Marker")->Get<CanvasGroup>()->Interactable;
    });
    RunFor(0.5f);
    return Ui::CenterOf(In("*PVP Target Marker")).Pixel;
  }

  // A finger lies on the marker of Foe, who stands behind a wall.
  void HoldMarker() {
    SeeFoeToChoose();
    Manager->UseVisibilityRaycasts = false;  // the match sees him, the picture doesn't
    Object* wall = Object::Create("Wall");
    wall->SetPosition({-1.5f, 2, 3});
    wall->Add<engine::BoxCollider>()->Size = {12, 4, 0.2f};
    RunFor(1);
    Wait([&] { return Tappable("*PVP Target Marker"); });
    engine::Input::Press(1, Ui::CenterOf(In("*PVP Target Marker")).Pixel);
    RunFor(0.1f);
  }

  // It lies before him, and he runs from it.
  void FleeFrag() {
    Object* frag = Scenes::FindObject("/Frag");
    frag->SetPosition(He->Self()->Position() + Vec3{0, 0, 1});
    frag->SetActive(true);
    Wait([&] { return Tappable("*Grenade"); });
    Ui::Send(In("*Grenade"), PointerKind::Click);
    Wait([&] { return Me->IsMoving(); });
  }

  // By himself, to face an enemy.
  void StepAside() {
    PVPNavigationResult aside = Me->CurrentNavigation;
    aside.PointPose.Position.x += 0.5f;
    Me->ApplyNavigation(aside);
  }

  void TurnWhileFriendRunsPastTheNextCover() {
    BeSentOnBesideFriend();
    StepAside();
    Wait([&] { return Orders->CurrentState() == State::Moving; });
    Friend->CurrentNavigation.PointPose.Position = {-1, 0, -2};
  }

  // Foe stands beside his wall, and his bullets find him there.
  void HideFlanked(std::string_view more = R"({ "name": "More" })") {
    Open("", more);
    Health->DamageInShelter = true;
    Move("N0", {-14, 0, -8}, 90);
    Foe->BotDecisionsEnabled = false;
    Put(Me, "S1");
    Put(Foe, "N0");
  }

  // A bullet of that one finds the player, and hardly hurts.
  void ShootPast(Ref<PVPPlayerController> shooter) {
    DamageData shot = Blow(1, DamageTypes::RifleLight);
    shot.Point = Me->AimPosition();
    shot.Direction = (shot.Point - shooter->AimPosition()).Normalized();
    Health->OnDamage(shot);
  }

  // No other cover is left, but he can turn to Foe.
  void BeFlankedAtTheFlag() {
    Open(R"("FlagCaptureZone": "/Flag")", FlagAt("[-2, 0, -6.5]"));
    Health->DamageInShelter = true;
    Move("N0", {-12, 0, 4}, 90);
    Put(Me, "S1");
    Put(Foe, "N0");
    HoldFire();
    for (const Ref<PVPWaypointSettings>& point : Manager->NavigationPoints) point->SetEnabled(point == Point("S1"));
    Wait([&] { return TextOf("*Instead") == "HOLD THE FLAG"; });
    ShootPast(Foe);
    Wait([&] { return TextOf("*Instead") == "FLANKED! FIRE BACK"; });
  }

  // With what he carries in that slot; the button doesn't answer yet.
  void TouchSaferCoverAsItShows(Vec2 drag, int slot = 0) {
    HideFlanked(R"({ "name": "Hud", "template": "hud/game-canvas" })");
    Move("S2", {1, 0, -15}, -90);
    HoldFire();
    He->EquipController->SelectWeapon(slot);
    RunFor(1.5f);
    ShootPast(Foe);
    Wait([&] { return In("*Flanked/SaferCover")->Active(); });
    const Vec2 thumb = Ui::CenterOf(In("*Flanked/SaferCover")).Pixel;
    engine::Input::Press(1, thumb);
    RunFor(0.05f);
    engine::Input::MoveTo(1, thumb + drag);
    RunFor(0.05f);
    engine::Input::Release(1);
    RunFor(0.1f);
  }

  Ref<PVPPlayerUI> Orders;
};

// --- orders ---
TEST_F(MatchHud, NobodyInSightMeansOnwards) {
  Open(R"("FlagCaptureZone": "/Flag")", FlagAt("[-2, 0, -2]"));
  Object::Instantiate(Assets::Load<Object>("match/crouch-right"), {-2, 0, -2}, Quat(), Scenes::FindObject("/Points"));
  BeSentOn();
  EXPECT_FALSE(In("*Closer")->Active() || In("*Cover")->Active() || In("*Grenade")->Active());
  Frame::Run();
  EXPECT_TRUE(In("*Advance/ToFlag")->Active());
  const Vec3 goal = engine::Camera::Main()->WorldToScreen({-2, 0.5f, -2});
  EXPECT_TRUE(In("*GoalMarker")->Get<RectTransform>()->ContainsScreenPoint({goal.x, goal.y}));
  Scenes::FindObject("/Flag")->SetPosition({0, 0, 30});
  Frame::Run();
  EXPECT_TRUE(In("*Advance/ToFlag")->Active()) << "it is on the way";
  Scenes::FindObject("/Flag")->SetPosition({0, 0, -30});
  Frame::Run();
  EXPECT_FALSE(In("*Advance/ToFlag")->Active()) << "behind him";
  Ui::Send(In("*Advance"), PointerKind::Click);
  EXPECT_EQ(Orders->CurrentState(), State::Moving);
  EXPECT_FALSE(In("*Advance")->Active());
  Frame::Run();
  EXPECT_FALSE(In("*GoalMarker")->Active());
  Wait([&] { return Me->IsStationaryInCover() && He->Self()->Position().z > -4; });
}

TEST_F(MatchHud, AnOrderStaysForAFingerOnItsWayAndIsCarriedOutAtOnce) {
  Open();
  Me->EnablePlayerCombatSideMovement = true;
  Put(Foe, "N1");
  Put(Me, "S1");
  WaitFor(State::Combat);
  Wait([&] { return Tappable("*Left"); });
  Kill(Rival);
  Kill(Foe);
  Manager->CalculationInterval = 9;  // the match is busy with others
  RunFor(0.9f);
  EXPECT_NE(Orders->CurrentState(), State::Combat);
  EXPECT_TRUE(Tappable("*Left"));
  Ui::Send(In("*Left"), PointerKind::Click);
  EXPECT_TRUE(Me->IsMoving());
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S0");
  EXPECT_FALSE(In("*Left")->Active());
}

TEST_F(MatchHud, NearTheFlagMoveLeadsToItThoughHeFightsSomebodyElsewhere) {
  Open(R"("FlagCaptureZone": "/Flag")", FlagAt("[2, 0, -5.5]"));
  Manager->Targets = {Scenes::FindObject("/Flag")};
  Put(Foe, "N1");
  Put(Me, "S1");
  Wait([&] { return Tappable("*Closer"); });
  EXPECT_TRUE(Orders->LeadsToFlag(0));
  EXPECT_EQ(TextOf("*Closer/Label"), "MOVE");
  Scenes::FindObject("/Flag")->SetLocalScale({9, 1, 9});  // he is there himself
  Frame::Run();
  EXPECT_EQ(TextOf("*Closer/Label"), "OTHER COVER");
  EXPECT_TRUE(In("*Closer/ToFlag")->Active());
  Ui::Send(In("*Closer"), PointerKind::Click);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S2");
}

TEST_F(MatchHud, WhoRaisesTheFlagSeesWhichStepAsideLeavesIt) {
  Open(R"("FlagCaptureZone": "/Flag")", FlagAt("[-2, 0, -6.5]"));
  Me->EnablePlayerCombatSideMovement = true;
  Put(Foe, "N1");
  Put(Me, "S1");
  Wait([&] { return Tappable("*Left"); });
  Frame::Run();
  EXPECT_TRUE(In("*Left/FromFlag")->Active());
  Scenes::FindObject("/Flag")->SetLocalScale({9, 1, 9});
  Frame::Run();
  EXPECT_FALSE(In("*Left/FromFlag")->Active());
  EXPECT_FALSE(In("*Left/ToFlag")->Active()) << "he is there";
}

TEST_F(MatchHud, ToTheEnemyLeadsThereAlthoughHeHasNotAimedAtHim) {
  Open();
  Move("S0", {-2, 0, -2}, 0);
  Put(Foe, "N1");
  Put(Me, "S1");
  Wait([&] { return Tappable("*Closer"); });
  Me->EnablePlayerCombatSideMovement = true;
  Wait([&] { return Tappable("*Right"); });
  Object* eye = Object::Create("Eye");
  eye->SetPosition({2, 2, -16});
  Orders->PlayerCamera = eye->Add<Camera>();
  Frame::Run();
  const Vec3 aside = Orders->PlayerCamera->WorldToScreen({2, 0.5f, -6});
  EXPECT_TRUE(In("*RightMarker")->Get<RectTransform>()->ContainsScreenPoint({aside.x, aside.y}));
  EXPECT_TRUE(In("*RightMarker/There")->Active() && !In("*RightMarker/Beyond")->Active());
  eye->SetPosition({-6, 2, -16});
  Frame::Run();
  EXPECT_TRUE(In("*RightMarker/Beyond")->Active());  // out of the picture
  EXPECT_GT(In("*RightMarker/Beyond")->Up().x, 0.9f);
  EXPECT_FALSE(In("*RightMarker/There")->Active()) << "it marks what is seen at the edge";
  const RectTransform& arrow = *In("*RightMarker/Beyond")->Get<RectTransform>();
  EXPECT_LE(arrow.ToScreen({0, arrow.Rect().Top()}).x, Screen::Width()) << "its tip is cut off";
  eye->SetRotation(Quat::Euler(0, -45, 0));
  Frame::Run();
  const float turn = In("*Right/Icon")->Right().y;
  EXPECT_TRUE(turn < -0.2f && turn > -0.5f) << "it leads back, as he looks now, and to nothing below it: " << turn;
  Manager->CalculationInterval = 1;  // so that targets are looked up before the order is answered
  RunFor(0.6f);
  Ui::Send(In("*Closer"), PointerKind::Click);
  Wait([&] { return !Me->IsNavigationPending(); });
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S0");
}

TEST_F(MatchHud, AheadMovesHimWhicheverOrderIsThereWhenTheFingerComes) {
  Open();
  Manager->Targets = {Scenes::FindObject("/Middle")};
  Move("S0", {-2, 0, -2}, 0);
  Kill(Rival);
  Put(Foe, "N1");
  Manager->AttackDistance = 1;  // so nobody is in sight
  Put(Me, "S1");
  Wait([&] { return Tappable("*Advance"); });
  const Vec2 place = Ui::CenterOf(In("*Advance")).Pixel;
  Manager->AttackDistance = 100;
  Wait([&] { return In("*Closer")->Active(); });  // just as he touches it
  engine::Input::Press(1, place);
  RunFor(0.1f);
  engine::Input::Release(1);
  RunFor(0.1f);
  EXPECT_TRUE(Me->IsMoving());
}

TEST_F(MatchHud, AGrenadeBesideHimComesBeforeAnyEnemy) {
  Open();
  Put(Foe, "N1");
  Put(Me, "S1");
  Wait([&] { return Tappable("*WayOut"); });
  engine::Input::Press(1, Ui::CenterOf(In("*WayOut")).Pixel);
  RunFor(0.05f);
  Object* frag = Scenes::FindObject("/Frag");
  frag->SetPosition(He->Self()->Position());
  frag->SetActive(true);
  RunFor(0.3f);
  EXPECT_EQ(Orders->CurrentState(), State::GrenadeCover);
  engine::Input::Release(1);
  Wait([&] { return Tappable("*Grenade"); });
  Ui::Send(In("*Grenade"), PointerKind::Click);
  Wait([&] { return Me->IsMoving(); });
  EXPECT_FALSE(In("*Grenade")->Active());
}

TEST_F(MatchHud, WhoComesToWhereAGrenadeLiesIsToldToRunAtOnce) {
  Open();
  Object* frag = Scenes::FindObject("/Frag");
  frag->SetPosition(Point("S1")->Self()->Position());
  frag->SetActive(true);
  Wait([&] { return frag->Get<PVPGrenadeTracker>()->HasLanded(); });
  Put(Me, "S1");
  RunFor(0.1f);
  ASSERT_TRUE(Tappable("*Grenade"));

  // Nor is he told so once more where he has fled to.
  Ui::Send(In("*Grenade"), PointerKind::Click);
  Wait([&] { return Me->IsMoving(); });
  int again = 0;
  Orders->StateChanged.Add(Orders.Get(), [&again](State state) { again += state == State::GrenadeCover; });
  Wait([&] { return Me->IsReadyForCombat(); });
  EXPECT_EQ(again, 0);
}

TEST_F(MatchHud, WhereMoveLeadsDoesNotChangeWithEveryLook) {
  Open();
  Object* better = nullptr;
  for (Vec3 place : {Vec3{-2, 0, -2}, Vec3{9, 0, -9}})
    better =
        Object::Instantiate(Assets::Load<Object>("match/crouch-right"), place, Quat(), Scenes::FindObject("/Points"));
  BeSentOn();
  RunFor(2);
  const Object* sign = In("*GoalMarker");
  const float before = sign->Position().x;
  better->SetPosition({0, 0, -2.5f});
  RunFor(4.5f);
  EXPECT_NEAR(sign->Position().x, before, 2);
  RunFor(1.5f);
  EXPECT_GT(sign->Position().x, before + 100);
}

TEST_F(MatchHud, OnceTheWayOnIsFreeMoveNoLongerLeadsAside) {
  BeSentAside();
  const MatchPlaces& places = *Manager->Places;
  EXPECT_EQ(places.PlayerOrders[1], Point("S0")->Waypoint->Id());
  Kill(Friend);
  RunFor(1);
  EXPECT_EQ(places.PlayerOrders[1], Point("S2")->Waypoint->Id());
}

TEST_F(MatchHud, ATapJustAsMoveLeadsElsewhereStillSendsHimWhereItLed) {
  BeSentAside();
  Kill(Friend);
  Wait([&] { return Manager->Places->PlayerOrders[1] == Point("S2")->Waypoint->Id(); });
  TapOn("*Advance");
  Wait([&] { return Me->IsMoving(); });
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S0");
}

TEST_F(MatchHud, WhereMoveLedWhileItWasOutOfSightNoTapMeans) {
  BeSentAside();
  He->Input->SetLookOut(true);
  Wait([&] { return In("*Advance")->Get<Button>()->Self()->GetInParents<CanvasGroup>()->Alpha == 0; });
  Kill(Friend);
  Wait([&] { return Manager->Places->PlayerOrders[1] == Point("S2")->Waypoint->Id(); });
  He->Input->SetLookOut(false);
  Wait([&] { return Tappable("*Advance"); });
  TapOn("*Advance");
  Wait([&] { return Me->IsMoving(); });
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S2");
}

TEST_F(MatchHud, AFingerThatStaysOnMoveSendsHimWhereItLeadsByThen) {
  BeSentAside();
  engine::Input::Press(1, Ui::CenterOf(In("*Advance")).Pixel);
  Kill(Friend);
  Wait([&] { return Manager->Places->PlayerOrders[1] == Point("S2")->Waypoint->Id(); });
  RunFor(0.5f);
  engine::Input::Release(1);
  Wait([&] { return Me->IsMoving(); });
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S2");
}

TEST_F(MatchHud, WhoRunsPastThePlaceThatMoveLeadsToDoesNotSendHimElsewhere) {
  BeHeldUp();
  RunFor(0.5f);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S1");
  LetThrough();
  Wait([&] { return Me->IsMoving(); });
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S0");
}

TEST_F(MatchHud, WhoRunsPastThereAsHeHasTurnedDoesNotSendHimElsewhereEither) {
  TurnWhileFriendRunsPastTheNextCover();
  TapOn("*Advance");
  Wait([&] { return Me->IsStationaryInCover(); });
  RunFor(0.2f);
  LetThrough();
  RunFor(0.5f);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S0");
}

TEST_F(MatchHud, NorDoesHeWhenHeHasTurnedInTheFrameOfTheTap) {
  int frames = 0;
  for (const bool taps : {false, true}) {
    TurnWhileFriendRunsPastTheNextCover();
    for (; !taps && !Me->IsStationaryInCover(); ++frames) Frame::Run();
  }
  while (--frames > 0) Frame::Run();
  ASSERT_FALSE(Me->IsStationaryInCover());
  Orders->OnAdvance();
  RunFor(0.3f);
  LetThrough();
  RunFor(0.5f);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S0");
}

TEST_F(MatchHud, ATapOnAnArrowWaitsForWhoRunsPastThere) {
  FightWithAWayToTheLeft("S1");
  Friend->CurrentNavigation.PointPose.Position = {-6, 0, -7};
  Ui::Send(In("*Left"), PointerKind::Click);
  RunFor(0.3f);
  ASSERT_FALSE(Me->IsMoving());
  Friend->CurrentNavigation.PointPose.Position = Point("S3")->Self()->Position();
  RunFor(0.3f);
  EXPECT_TRUE(Me->IsMoving());
}

TEST_F(MatchHud, ATapOnAMarkerCountsThoughWhomItMarksComesIntoTheOpenMeanwhile) {
  HoldMarker();
  Scenes::FindObject("/Wall")->SetActive(false);
  RunFor(0.05f);
  engine::Input::Release(1);
  RunFor(0.1f);
  EXPECT_TRUE(Me->HasUISelectedTarget);
}

TEST_F(MatchHud, WhoTakesAGrenadeWhileAFingerLiesOnAMarkerKeepsIt) {
  Saved->SetItemCount("Weapon_Grenade_FR1", 1, true);
  HoldMarker();
  He->EquipController->SelectWeapon(2);
  Wait([&] { return He->WeaponController->Context.IsThrowType(); });
  engine::Input::Release(1);
  RunFor(1.5f);
  EXPECT_FALSE(Me->HasUISelectedTarget);
  EXPECT_TRUE(He->WeaponController->Context.IsThrowType());
}

TEST_F(MatchHud, AMarkerGoesFromBelowAFingerOnceAnotherHasSentHimOn) {
  HoldMarker();
  Wait([&] { return Tappable("*WayOut"); });
  engine::Input::Press(2, Ui::CenterOf(In("*WayOut")).Pixel);
  RunFor(0.05f);
  engine::Input::Release(2);
  Wait([&] { return Me->IsMoving(); });
  RunFor(0.7f);
  EXPECT_FALSE(In("*PVP Target Marker")->Active());
}

TEST_F(MatchHud, AnArrowToWhereSomebodyStaysLeadsElsewhereInTheEnd) {
  FightWithAWayToTheLeft("S2");
  Friend->CurrentNavigation.PointPose.Position = Orders->Goal(-1).PointPose.Position + Vec3{0, 0, -1};
  Ui::Send(In("*Left"), PointerKind::Click);
  RunFor(3);
  EXPECT_NE(NameOf(Me->CurrentNavigation), "S2");
}

TEST_F(MatchHud, WhoIsHitFromTheSideAndSentToACoverWhereSomebodyStaysTakesAnother) {
  Open();
  Move("N0", {-14, 0, -8}, 90);
  Put(Me, "S1");
  Put(Foe, "N0");
  Put(Friend, "S3");
  HoldFire();
  for (std::string_view other : {"N1", "N2", "N3"}) Point(other)->SetEnabled(false);
  Move("S2", {0, 0, -9}, -90);
  Move("S0", {1, 0, -15}, -90);
  Foe->AssignCombatTarget(Me.Get());
  Wait([&] { return Tappable("*Cover"); });
  Friend->CurrentNavigation.PointPose.Position = Orders->Goal(0).PointPose.Position + Vec3{1, 0, 0};
  Ui::Send(In("*Cover"), PointerKind::Click);
  RunFor(3);
  EXPECT_NE(NameOf(Me->CurrentNavigation), "S1");
}

TEST_F(MatchHud, WhoPressesToFireJustAsTheWayComesFreeStays) {
  BeHeldUp();
  RunFor(0.2f);
  He->Input->SetLookOut(true);
  LetThrough();
  RunFor(1.5f);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S1");
}

TEST_F(MatchHud, APauseWhileHeWaitsToMoveOnChangesNothing) {
  BeHeldUp();
  GameTimePauseRequest pause;
  GameTime::AddPauseRequest(&pause);
  for (int i = 0; i < 90; ++i) Frame::Run();
  GameTime::RemovePauseRequest(&pause);
  RunFor(0.1f);
  LetThrough();
  Wait([&] { return Me->IsMoving(); });
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S0");
}

TEST_F(MatchHud, TheNoticeStaysWhileHeOnlyStepsAsideByHimself) {
  Open(R"("FlagCaptureZone": "/Flag")", FlagAt("[-2, 0, -6.5]"));
  Put(Me, "S1");
  for (const Ref<PVPWaypointSettings>& point : Manager->NavigationPoints) point->SetEnabled(point == Point("S1"));
  Wait([&] { return In("*Instead")->Active(); });
  StepAside();
  Wait([&] { return Orders->CurrentState() == State::Moving; });
  for (int i = 0; i < 60; ++i) {
    Frame::Run();
    ASSERT_TRUE(In("*Instead")->Active()) << i;
  }
}

TEST_F(MatchHud, WhoFleesAGrenadeWhileHeWaitsToMoveOnIsNotSentThereStill) {
  BeHeldUp();
  Object* frag = Scenes::FindObject("/Frag");
  frag->SetPosition(He->Self()->Position());  // S0 is in its reach
  frag->SetActive(true);
  Wait([&] { return Tappable("*Grenade"); });
  TapOn("*Grenade");
  LetThrough();
  RunFor(1);
  EXPECT_NE(NameOf(Me->CurrentNavigation), "S0");
}

TEST_F(MatchHud, HeDoesNotWaitForAPlaceBesideAnothersCover) {
  Open();
  Move("S0", {-2, 0, -2}, 0);
  Move("S3", {-5, 0, -3}, 0);
  BeSentOn();
  Move("S2", {-0.5f, 0, -2}, 0);
  ASSERT_TRUE(Manager->Places->TryReservePoint(Friend.Get(), Point("S2")->Waypoint->Id()));
  TapOn("*Advance");
  RunFor(0.2f);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S3");
}

TEST_F(MatchHud, WhoChoosesAnEnemyWhileHeWaitsToMoveOnStays) {
  OpenWithFoeToChoose();
  Put(Friend, "S2");
  Wait([&] { return Tappable("*WayOut") && IsFoeMarked(); });
  Friend->CurrentNavigation.PointPose.Position = {-1, 0, -6};  // beside S1, where it leads
  TapOn("*WayOut");
  TapOn("*PVP Target Marker");
  LetThrough();
  RunFor(2);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S0");
}

TEST_F(MatchHud, WhereMoveLeadsAsHeComesToHisCoverItStillLeadsInTheFightThere) {
  Open(R"("FlagCaptureZone": "/Flag")", FlagAt("[2, 0, 1]"));
  Put(Friend, "S3");
  Manager->Targets = {Scenes::FindObject("/Flag")};
  Move("S0", {-1, 0, -3.5f}, 0);  // on the straight way
  Move("S2", {2, 0, 0}, 0);
  Put(Foe, "N1");
  Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S1")));
  Wait([&] { return !In("*Advance")->Active(); });
  Wait([&] { return Tappable("*Advance"); });
  EXPECT_TRUE(Orders->LeadsToFlag(0));
  Wait([&] { return Tappable("*Closer"); });
  EXPECT_TRUE(Orders->LeadsToFlag(0));
}

TEST_F(MatchHud, HisComradesLeaveThePlaceThatMoveLeadsToWhileThereIsAnother) {
  Open(R"("LimitMovementToObjectiveSpawnDistance": false)");
  Move("S0", {-2, 0, -2}, 0);
  Move("S3", {2, 0, -2}, 0);
  BeSentOn();
  auto next = [&](Ref<PVPPlayerController> fighter) {
    return NextPoint(fighter, {-2, 0, -6}, Scenes::FindObject("/Middle"));
  };
  EXPECT_EQ(next(Me), "S0");
  EXPECT_EQ(next(Friend), "S3");
  EXPECT_EQ(next(Rival), "S0");
  Point("S3")->SetEnabled(false);
  EXPECT_EQ(next(Friend), "S0");
  Point("S3")->SetEnabled(true);
  Health->Kill();
  RunFor(0.1f);
  EXPECT_EQ(next(Friend), "S0");
}

TEST_F(MatchHud, NoTwoOrdersLeadToOnePlace) {
  Open(R"("LimitMovementToObjectiveSpawnDistance": false)");
  Me->EnablePlayerAdvanceSideMovement = true;
  Move("S0", {-2, 0, -2}, 0);  // ahead, and the nearest to the left
  Move("S3", {-6, 0, -4}, 45);
  for (std::string_view other : {"S3", "N0", "N1", "N2", "N3"}) Point(other)->SetEnabled(false);
  BeSentOn();
  RunFor(1);
  EXPECT_FALSE(In("*Left")->Active());
  Point("S3")->SetEnabled(true);
  Wait([&] { return Tappable("*Left"); });
  EXPECT_TRUE(Tappable("*Advance"));
  Ui::Send(In("*Left"), PointerKind::Click);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S3");
}

TEST_F(MatchHud, TheButtonsMakeRoomForTheAimingThumb) {
  Open();
  Me->EnablePlayerCombatSideMovement = true;
  Put(Foe, "N1");
  Put(Me, "S1");
  Wait([&] { return Tappable("*Left") || Tappable("*Right"); });
  Object* side = In(Tappable("*Left") ? "*Left" : "*Right");
  const Vec2 place = Ui::CenterOf(side).Pixel;
  Fire(true);
  RunFor(0.05f);
  EXPECT_EQ(Ui::At(place), nullptr);  // at once, though it still fades
  RunFor(0.2f);
  EXPECT_EQ(side->Get<CanvasGroup>()->Alpha, 0);
  engine::Input::Press(1, place);
  RunFor(0.05f);
  engine::Input::Release(1);
  Fire(false);
  RunFor(0.1f);
  EXPECT_EQ(Ui::At(place), nullptr);  // the thumb aimed there, and may come down again
  Wait([&] { return side->Get<CanvasGroup>()->Alpha == 1; });
  EXPECT_EQ(Ui::At(place), side);
}

TEST_F(MatchHud, AnOrderIsCarriedOutAlthoughHeStillComesBackIntoCover) {
  Open();
  Kill(Foe);
  Kill(Rival);
  Put(Me, "S1");
  Wait([&] { return Tappable("*WayOut"); });
  const Vec2 place = Ui::CenterOf(In("*WayOut")).Pixel;
  Fire(true);
  RunFor(1);
  Fire(false);
  RunFor(0.05f);
  engine::Input::Press(1, place);
  RunFor(0.07f);
  engine::Input::Release(1);
  RunFor(0.05f);
  EXPECT_TRUE(Me->IsMoving());
}

TEST_F(MatchHud, AnOrderGivenWhileHeTurnsToAnEnemyIsCarriedOutThen) {
  Open();
  Kill(Foe);
  Kill(Rival);
  Put(Me, "S1");
  Wait([&] { return Tappable("*WayOut"); });
  StepAside();
  RunFor(0.1f);
  ASSERT_TRUE(Me->IsMoving());
  Ui::Send(In("*WayOut"), PointerKind::Click);
  Wait([&] { return Me->IsStationaryInCover(); });
  RunFor(0.1f);
  EXPECT_NE(NameOf(Me->CurrentNavigation), "S1");
}

TEST_F(MatchHud, WhereNoOrderIsLeftAPlateSaysWhatToDoAndStopsALateTap) {
  Open();
  Kill(Foe);
  Kill(Rival);
  Put(Me, "S1");
  WaitFor(State::Advance);
  for (const Ref<PVPWaypointSettings>& point : Manager->NavigationPoints) point->SetEnabled(point == Point("S1"));
  RunFor(1);
  EXPECT_FALSE(In("*Advance")->Active());
  EXPECT_EQ(TextOf("*Instead"), "FIGHT HERE");
  const Vec2 place = Ui::CenterOf(In("*Advance")).Pixel;
  EXPECT_EQ(Ui::At(place), In("*Plates"));
  Fire(true);
  RunFor(0.05f);
  EXPECT_EQ(Ui::At(place), nullptr);
}

TEST_F(MatchHud, WhereNoCoverIsSaferThePlateSaysThatHeIsFlanked) {
  BeFlankedAtTheFlag();
  Foe->Controlled->Self()->SetPosition({-14, 0, -8});  // his cover doesn't let him turn there
  ShootPast(Foe);
  Wait([&] { return TextOf("*Instead") == "FLANKED!"; });
}

TEST_F(MatchHud, TheNoticeThatHeIsFlankedStaysWhileWhoFiresAtHimRunsInAndOutOfHisReach) {
  BeFlankedAtTheFlag();
  for (const Vec3 place : {Vec3{-14, 0, -8}, Vec3{-12, 0, 4}, Vec3{-14, 0, -8}}) {
    Foe->Controlled->Self()->SetPosition(place);
    RunFor(0.3f);
    EXPECT_TRUE(In("*Instead")->Active());
  }
}

TEST_F(MatchHud, ALessonSaysWhatTheOrderToMoveIsForTwiceAtMost) {
  Open("", R"({ "name": "Lesson", "template": "tutorial/match-orders", "set": { ":PVPOrderLesson": {
                "Orders": "/MatchHud/Safe/Orders", "Warning": "/MatchHud/Safe/Orders/Flanked" } } })");
  const Object* hint = Scenes::FindObject("/Lesson/Hint");
  Kill(Foe);
  Kill(Rival);
  Put(Me, "S1");
  auto isTold = [&] { return Tappable("*WayOut") && hint->Active(); };
  Wait(isTold);
  StepAside();
  Wait([&] { return Me->IsStationaryInCover(); });
  ASSERT_EQ(Preferences::GetInt("Tutorial_MatchOrders"), 0);
  for (int ducks = 0; ducks < 2; ++ducks) {
    Wait(isTold);
    RunFor(2);
    Fire(true);
    Wait([&] { return !hint->Active(); });
    Fire(false);
  }
  Wait([&] { return Tappable("*WayOut"); });
  RunFor(0.5f);
  EXPECT_FALSE(hint->Active());  // he has read it twice
  Me->HasNavigation = false;     // as after his death
  Frame::Run();
  Me->HasNavigation = true;
  Wait([&] { return Tappable("*WayOut"); });
  Ui::Send(In("*WayOut"), PointerKind::Click);
  Wait([&] { return Me->IsMoving(); });
  Frame::Run();
  EXPECT_EQ(Preferences::GetInt("Tutorial_MatchOrders"), 1);
}

TEST_F(MatchHud, WhereOthersHaveCrowdedHisGoalHeGoesToAnotherCover) {
  Open();
  Move("S0", {-2, 0, -2}, 0);
  Put(Friend, "S3");
  BeSentOn();
  Friend->CurrentNavigation.PointPose.Position = {-1, 0, -2};  // beside it
  Ui::Send(In("*Advance"), PointerKind::Click);
  Wait([&] { return Me->IsMoving(); });
}

TEST_F(MatchHud, WhoComesToHisCoverMayAlreadyBeSentOn) {
  BeSentOnAsHeArrives();
  EXPECT_TRUE(Me->IsMoving());
  Ui::Send(In("*Advance"), PointerKind::Click);
  Wait([&] { return NameOf(Me->CurrentNavigation) == "S0"; });
}

// But not one that belongs to the tap which has just sent him.
TEST_F(MatchHud, ATapJustBeforeMoveIsThereSendsHimOnToo) {
  for (const float way : {3.f, 6.f}) {
    Open();
    LeaveOnlyTheWayOn();
    Put(Me, "S1");
    Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S3")));
    Wait([&] { return Distance(He->Self()->Position(), Point("S3")->Self()->Position()) < way; });
    ASSERT_FALSE(In("*Advance")->Active());
    TapOn("*Advance");
    Wait([&] { return Me->IsStationaryInCover(); });
    RunFor(0.3f);
    EXPECT_EQ(NameOf(Me->CurrentNavigation) != "S3", way < 5);
  }
}

TEST_F(MatchHud, ATapWhereMoveHasJustGoneSendsHimOnOnceItIsBack) {
  BeSentOnBesideFriend();
  RunFor(0.5f);
  auto letFriendRunTo = [&](std::string_view point) {
    ASSERT_TRUE(Manager->Places->TryReservePoint(Friend.Get(), Point(point)->Waypoint->Id()));
  };
  for (const char* other : {"S3", "N0", "N1", "N2", "N3"}) Point(other)->Self()->SetActive(false);
  Manager->CollectScenePoints();
  letFriendRunTo("S0");
  Wait([&] { return !In("*Advance")->Active(); });
  RunFor(0.1f);
  TapOn("*Advance");
  RunFor(0.5f);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S1");
  letFriendRunTo("S2");
  Wait([&] { return NameOf(Me->CurrentNavigation) == "S0"; });
}

TEST_F(MatchHud, WhoPressesToFireAfterAnEarlyTapStaysWhereHeComesTo) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  LeaveOnlyTheWayOn();
  Put(Me, "S1");
  Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S3")));
  Wait([&] { return Distance(He->Self()->Position(), Point("S3")->Self()->Position()) < 3; });
  TapOn("*Advance");
  engine::Input::Press(2, {270, 800});
  RunFor(2);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S3");
}

TEST_F(MatchHud, ASecondTapAsHeSetsOutDoesNotSendHimBack) {
  BeSentOnAsHeArrives();
  const Vec2 order = Ui::CenterOf(In("*Advance")).Pixel;
  engine::Input::Press(1, order);
  RunFor(0.05f);
  engine::Input::Release(1);
  Frame::Run();
  engine::Input::Press(1, order);
  Wait([&] { return NameOf(Me->CurrentNavigation) == "S0"; });
  engine::Input::Release(1);
  Wait([&] { return Me->IsStationaryInCover(); });
  RunFor(1);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S0");
}

TEST_F(MatchHud, WhoDrumsOnMoveWithTwoThumbsIsNotSentOnFromWhereItLed) {
  Open();
  Move("S0", {-2, 0, -3}, 0);
  BeSentOn();
  const Vec2 order = Ui::CenterOf(In("*Advance")).Pixel;
  engine::Input::Press(1, order);
  auto drum = [&] {
    for (int thumb : {2, 1}) {
      engine::Input::Press(thumb, order);
      RunFor(0.1f);
      engine::Input::Release(3 - thumb);
      RunFor(0.1f);
    }
  };
  Wait([&] { return drum(), Me->IsMoving(); });
  ASSERT_EQ(NameOf(Me->CurrentNavigation), "S0");
  Wait([&] { return drum(), Me->IsStationaryInCover(); });
  for (int i = 0; i < 5; ++i) drum();
  engine::Input::Release(1);
  RunFor(1);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S0");
}

TEST_F(MatchHud, WhoIsSentToAPlaceThatIsTakenWhileHeTurnsGoesToAnother) {
  Open();
  Move("S0", {-2, 0, -2}, 0);
  Put(Friend, "S3");
  BeSentOn();
  StepAside();
  RunFor(0.1f);
  Ui::Send(In("*Advance"), PointerKind::Click);
  Friend->CurrentNavigation.PointPose.Position = {-1, 0, -2};  // beside it
  Wait([&] { return NameOf(Me->CurrentNavigation) != "S1"; });
}

TEST_F(MatchHud, HeMayGoOnWhileTheMatchWaitsForHisEnemyToStand) {
  OpenWithFoeToChoose();
  Me->AssignCombatTarget(Foe.Get());
  Foe->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("N0")));
  WaitFor(State::Hidden);
  RunFor(1);
  ASSERT_EQ(Orders->CurrentState(), State::Hidden);
  ASSERT_TRUE(Tappable("*WayOut"));
  Ui::Send(In("*WayOut"), PointerKind::Click);
  Wait([&] { return Me->IsMoving(); });
}

TEST_F(MatchHud, WhereNothingLeadsOnHeMayGoToAnyOtherCover) {
  Open();  // it has no goal
  Kill(Foe);
  Kill(Rival);
  Put(Me, "S1");
  Wait([&] { return Tappable("*WayOut"); });
  EXPECT_FALSE(In("*Advance")->Active());  // it leads to no goal
  Ui::Send(In("*WayOut"), PointerKind::Click);
  Wait([&] { return Me->IsMoving(); });
}

TEST_F(MatchHud, SaferCoverIsOfferedOnlyWhereThereIsOne) {
  Open();
  Move("N0", {-14, 0, -8}, 90);
  Put(Me, "S1");
  Put(Foe, "N0");
  HoldFire();
  for (std::string_view other : {"N1", "N2", "N3"}) Point(other)->SetEnabled(false);
  Foe->AssignCombatTarget(Me.Get());  // from beside his wall
  WaitFor(State::Cover);
  RunFor(1);
  EXPECT_FALSE(In("*Cover")->Active());
  EXPECT_TRUE(Tappable("*WayOut"));
  Move("S2", {0, 0, -9}, -90);
  Wait([&] { return Tappable("*Cover"); });
  Ui::Send(In("*Cover"), PointerKind::Click);
  Wait([&] { return Me->IsMoving(); });
}

TEST_F(MatchHud, ShotPastHisCoverHeSeesFromWhereAndIsOfferedAnother) {
  HideFlanked();
  Move("S2", {1, 0, -15}, -90);
  HoldFire();
  ShootPast(Foe);
  Wait([&] { return In("*Flanked/SaferCover")->Active(); });
  engine::Input::Press(1, Ui::CenterOf(In("*Flanked/SaferCover")).Pixel);  // he meant to aim there
  RunFor(0.25f);
  engine::Input::Release(1);
  RunFor(0.2f);
  EXPECT_FALSE(Me->IsMoving());
  Wait([&] { return Tappable("*Flanked/SaferCover"); });
  EXPECT_FALSE(In("*Instead")->Active()) << "and told to hold on";
  EXPECT_FALSE(In("Safe/Orders/FromFlag")->Active());
  EXPECT_LT(In("*Flanked/From")->Up().x, -0.9f);
  EXPECT_LT(In("*GoalMarker/Arrow")->Up().y, -0.3f) << "it lies behind him, and MOVE would lead ahead";
  EXPECT_GT(In("*GoalMarker")->Position().y, 200) << "it covers the orders";
  const auto sign = [] { return In("*GoalMarker/Icon")->Get<engine::Image>()->MainTexture(); };
  const engine::Texture* cover = sign();
  EXPECT_NE(cover, In("*Advance/Icon")->Get<engine::Image>()->MainTexture());
  Ui::Send(In("*Flanked/SaferCover"), PointerKind::Click);
  Wait([&] { return Me->IsMoving(); });
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S2");
  Wait([&] { return Me->IsStationaryInCover(); });
  Frame::Run();
  EXPECT_FALSE(In("*Flanked/From")->Active());  // that was another cover
  EXPECT_NE(sign(), cover);
}

TEST_F(MatchHud, TheSaferCoverStaysTheSameWhileHisFingerIsOnItsWay) {
  HideFlanked();
  Move("S2", {1, 0, -15}, -90);
  HoldFire();
  ShootPast(Foe);
  Wait([&] { return Tappable("*Flanked/SaferCover"); });
  const uint32_t cover = Manager->Places->PlayerSaferCover;
  EXPECT_EQ(cover, Point("S2")->Waypoint->Id());
  Move("S3", {0, 0, -12}, -90);  // a nearer one
  const double seen = Clock::Game();
  Wait([&] {
    ShootPast(Foe);
    return Manager->Places->PlayerSaferCover != cover;
  });
  EXPECT_GT(Clock::Game() - seen, 0.5);
}

TEST_F(MatchHud, TheSaferCoverIsLeftToHimAndIsNotOfferedOnceItIsTaken) {
  Open();
  Health->DamageInShelter = true;
  Me->TargetOverride = Scenes::FindObject("/Middle");
  Move("S0", {-2, 0, -2}, 0);  // MOVE leads there
  Move("N0", {-14, 0, -8}, 90);
  Move("S2", {1, 0, -15}, -90);
  Foe->BotDecisionsEnabled = false;
  Put(Me, "S1");
  Put(Foe, "N0");
  HoldFire();
  Wait([&] { return Orders->OffersWayAhead(); });
  auto nearest = [&] { return NextPoint(Friend, {1, 0, -15}, nullptr, Side::Forward, false); };
  EXPECT_EQ(nearest(), "S2");
  ShootPast(Foe);
  Wait([&] { return Tappable("*Flanked/SaferCover"); });
  EXPECT_NE(nearest(), "S2");
  Rival->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S2")));
  Frame::Run();
  EXPECT_FALSE(In("*Flanked/SaferCover")->Active());
}

TEST_F(MatchHud, ATapOnSaferCoverIsNotLostWhileSomebodyRunsPastThere) {
  HideFlanked();
  Move("S2", {1, 0, -15}, -90);
  Put(Friend, "S3");
  HoldFire();
  ShootPast(Foe);
  Wait([&] { return Tappable("*Flanked/SaferCover"); });
  Friend->CurrentNavigation.PointPose.Position = {1, 0, -14};  // beside it
  Ui::Send(In("*Flanked/SaferCover"), PointerKind::Click);
  RunFor(0.2f);
  EXPECT_FALSE(Me->IsMoving());
  Friend->CurrentNavigation.PointPose.Position = Point("S3")->Self()->Position();
  RunFor(0.1f);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S2");
}

TEST_F(MatchHud, SaferCoverStaysWhileHeTurnsAndTakesATapJustAfterItHasGone) {
  HideFlanked();
  Move("S2", {1, 0, -15}, -90);
  HoldFire();
  ShootPast(Foe);
  Wait([&] { return Tappable("*Flanked/SaferCover"); });
  StepAside();
  RunFor(0.1f);
  ASSERT_TRUE(Me->IsMoving());
  EXPECT_TRUE(Tappable("*Flanked/SaferCover"));
  Wait([&] { return In("*Flanked/SaferCover")->Get<engine::CanvasGroup>()->Alpha == 0; });
  RunFor(0.25f);
  TapOn("*Flanked/SaferCover");
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S2");
}

TEST_F(MatchHud, AShortTapOnSaferCoverIsObeyedAsSoonAsThatShows) {
  HideFlanked(R"({ "name": "Hud", "template": "hud/game-canvas" })");
  Move("S2", {1, 0, -15}, -90);
  HoldFire();
  ShootPast(Foe);
  Wait([&] { return In("*Flanked/SaferCover")->Active(); });
  RunFor(0.35f);  // the button begins to answer while the finger is on the glass
  ASSERT_FALSE(Tappable("*Flanked/SaferCover"));
  engine::Input::Press(1, Ui::CenterOf(In("*Flanked/SaferCover")).Pixel);
  RunFor(0.1f);
  engine::Input::Release(1);
  Wait([&] { return Me->IsMoving(); });
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S2");
}

TEST_F(MatchHud, AShortTouchThatLeadsHisAimIsNoOrderToTakeASaferCover) {
  TouchSaferCoverAsItShows({60, 0});
  RunFor(0.5f);
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S1");
}

TEST_F(MatchHud, NorIsAShortTouchThatThrowsAGrenade) {
  Saved->SetItemCount("Weapon_Grenade_FR1", 1, true);
  TouchSaferCoverAsItShows({}, 2);
  EXPECT_TRUE(He->WeaponController->Context.IsThrowingAction());
  Wait([&] { return !He->WeaponController->Context.IsThrowType(); });
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S1");
}

TEST_F(MatchHud, AShortTapOnSaferCoverIsObeyedThoughHeHasNotYetTakenHisGunAgainAfterAThrow) {
  Saved->SetItemCount("Weapon_Grenade_FR1", 1, true);
  HideFlanked(R"({ "name": "Hud", "template": "hud/game-canvas" })");
  Move("S2", {1, 0, -15}, -90);
  HoldFire();
  He->EquipController->SelectWeapon(2);
  RunFor(1.5f);
  engine::Input::Press(1, {300, 600});
  RunFor(0.7f);
  engine::Input::Release(1);
  Wait([&] { return He->WeaponController->Context.HasThrown() && !Me->Placement->IsPlayerExposed(); });
  ShootPast(Foe);
  Wait([&] { return In("*Flanked/SaferCover")->Active(); });
  TapOn("*Flanked/SaferCover");
  EXPECT_TRUE(He->WeaponController->Context.IsThrowType());
  Wait([&] { return Me->IsMoving(); });
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S2");
}

TEST_F(MatchHud, WhereHeHidesHeTurnsToWhoHitsHimOnlyWhenNobodyIsAhead) {
  AimWhileFoeStandsAside();
  const uint32_t stood = Me->CurrentWaypoint.Id();
  ShootPast(Foe);
  RunFor(0.1f);
  ShootPast(Rival);
  RunFor(1);
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
  EXPECT_LT(In("*Flanked/From")->Up().x, -0.9f) << "it lies over whom he aims at";
  Fire(false);
  for (int i = 0; i < 6; ++i) {
    ShootPast(Foe);
    RunFor(1);
  }
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood) << "Rival is there to be fought";
  Kill(Rival);
  ShootPast(Foe);
  Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Foe; });
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S3");
}

TEST_F(MatchHud, WhoTakesAimAtHimFromOutsideThePictureIsShownAndFiresLater) {
  enum Stands { Hides, LeansOut, HidesFlanked };
  for (const Stands stands : {Hides, LeansOut, HidesFlanked}) {
    SCOPED_TRACE(int(stands));
    if (stands == Hides) FaceRivalWhileFoeStandsAside();
    else if (stands == LeansOut) AimWhileFoeStandsAside();
    else HideFlanked(), RunFor(1);
    double aims = 0;
    Foe->Bot->TakeAimEvent.Add(nullptr, [&](float seconds) { aims = Clock::Game() + double(seconds); });
    Foe->BotDecisionsEnabled = true;
    Wait([&] { return aims > 0; });
    const bool isWarned = stands != Hides;  // else his cover keeps off the bullets
    EXPECT_EQ(In("*Flanked/From")->Active(), isWarned);
    Wait([&] { return Foe->Controlled->Input->Shooting; });
    EXPECT_EQ(Clock::Game() > aims + 0.3, isWarned);
  }
}

TEST_F(MatchHud, WhoHitsHimIsShownBeforeOneWhoOnlyTakesAim) {
  HideFlanked();
  Rival->BotDecisionsEnabled = false;
  Move("N1", {14, 0, -8}, -90);
  Put(Rival, "N1");
  HoldFire();
  RunFor(3);
  ASSERT_TRUE(Me->Placement->OnAimedAt(Foe.Get()));
  RunFor(0.1f);
  ShootPast(Rival);
  EXPECT_EQ(Me->Placement->Shooter(), Rival);
}

TEST_F(MatchHud, ATapOnTheSignOfAShooterTurnsHimAsItSaysAlsoToOneWhomHeCouldHitFromWhereHeLooks) {
  for (const bool couldHit : {false, true}) {
    SCOPED_TRACE(couldHit);
    const uint32_t stood = FaceRivalWhileFoeStandsAside();
    if (couldHit) Me->LeftShelterAttackAngles = Me->RightShelterAttackAngles = {60, 60};
    ShootPast(Foe);
    RunFor(0.5f);
    EXPECT_TRUE(In("*Flanked/Turn")->Active());
    TapOn("*Flanked/From");
    RunFor(0.5f);
    EXPECT_NE(Me->CurrentWaypoint.Id(), stood);
    EXPECT_FALSE(In("*Flanked/Turn")->Active());
  }
}

TEST_F(MatchHud, AFingerOnTheSignThatShowsAShooterTurnsHimToThatOneAndFires) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  HideWhileFoeStandsAside();
  Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Rival; });
  ShootPast(Foe);
  RunFor(0.5f);
  engine::Input::Press(1, Ui::CenterOf(In("*Flanked/From")).Pixel);
  Wait([&] { return Me->CombatTarget == Foe && He->Input->Shooting; });
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S3");
  EXPECT_EQ(Player->TargetSelector()->SelectedTarget, Foe->SelfTarget());
  ShootPast(Rival);
  RunFor(2);
  EXPECT_EQ(Player->TargetSelector()->SelectedTarget, Foe->SelfTarget());
  // From there it goes on to him, and the crosshair not past him.
  const Object& crosshair = *Scenes::FindFirst<PlayerControllsUI>()->CrosshairRoot;
  Vec2 finger = engine::Input::Fingers().front().Position;
  float past = 0;
  for (int left = 12; left > 0; --left) {
    const Vec3 heart = engine::Camera::Main()->WorldToScreen(Foe->SelfTarget()->AimTransform()->Position());
    engine::Input::MoveTo(1, finger += (Vec2{heart.x, heart.y} - finger) / float(left));
    Frame::Run();
    past = std::max(past, std::abs(crosshair.Position().x - heart.x));
  }
  EXPECT_LT(past, 40);
  engine::Input::Release(1);
}

TEST_F(MatchHud, AFingerOnTheSignOfAShooterIsObeyedWhateverHeDoesUnlessItMeantSomethingElse) {
  enum Touches { Flicks, IsSecond, Reloads, ChangesGuns, ComesThere, AsItComes, InAScriptedMoment };
  for (const Touches touch : {Flicks, IsSecond, Reloads, ChangesGuns, ComesThere, AsItComes, InAScriptedMoment}) {
    SCOPED_TRACE(int(touch));
    const uint32_t stood = FaceRivalWhileFoeStandsAside();
    const Vec3 heart = engine::Camera::Main()->WorldToScreen(Rival->SelfTarget()->AimTransform()->Position());
    if (touch == IsSecond) engine::Input::Press(0, {heart.x, heart.y});
    RunFor(0.5f);
    ShootPast(Foe);
    RunFor(touch == AsItComes ? 0.1f : 0.5f);
    if (touch == Reloads) He->WeaponController->Context.Reloadable->SetBullets(2), He->Reload();
    if (touch == ChangesGuns) He->EquipController->SelectWeapon(3);
    if (touch == InAScriptedMoment) Scenes::FindFirst<PlayerControllsUI>()->Deactivate();
    Frame::Run();
    const Vec2 sign = Ui::CenterOf(In("*Flanked/From")).Pixel;
    engine::Input::Press(1, sign - Vec2{0, touch == ComesThere ? 150.f : 0});
    RunFor(touch == ComesThere ? 0.3f : 0);
    engine::Input::MoveTo(1, sign);
    if (touch == Flicks) engine::Input::Release(1);
    RunFor(3);
    EXPECT_EQ(Me->CurrentWaypoint.Id() != stood, touch < AsItComes);
    EXPECT_EQ(Player->TargetSelector()->IsMeant(), touch > Flicks && touch < AsItComes);
    engine::Input::ReleaseAll();
    Frame::Run();
  }
}

TEST_F(MatchHud, AFingerThatRestsWhereTheSignOfAShooterThenComesFightsOn) {
  const uint32_t stood = FaceRivalWhileFoeStandsAside();
  ShootPast(Foe);
  RunFor(0.1f);
  const Vec2 sign = Ui::CenterOf(In("*Flanked/From")).Pixel;
  Wait([&] { return !In("*Flanked/From")->Active(); });
  engine::Input::Press(1, sign + Vec2{60, -60});
  RunFor(0.3f);
  engine::Input::MoveTo(1, sign);
  RunFor(1);
  ASSERT_EQ(Player->TargetSelector()->SelectedTarget, Rival->SelfTarget());
  ShootPast(Foe);
  RunFor(3);
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
  EXPECT_EQ(Player->TargetSelector()->SelectedTarget, Rival->SelfTarget());
  engine::Input::Release(1);
  Frame::Run();
}

TEST_F(MatchHud, AFingerThatComesOntoTheSignOfAShooterIsObeyedWhileAnotherStays) {
  const uint32_t stood = FaceRivalWhileFoeStandsAside();
  engine::Input::Press(0, {0.6f * float(engine::Screen::Width()), 400});
  RunFor(0.5f);
  DrawFingerOntoTheSignOfFoe();
  RunFor(3);
  EXPECT_NE(Me->CurrentWaypoint.Id(), stood);
  engine::Input::ReleaseAll();
  Frame::Run();
}

TEST_F(MatchHud, AFingerThatHasJustComeOntoTheSignTurnsHimNowhereOnceTheControlsAreOff) {
  const uint32_t stood = FaceRivalWhileFoeStandsAside();
  RunFor(0.5f);
  DrawFingerOntoTheSignOfFoe();
  RunFor(0.1f);
  Scenes::FindFirst<PlayerControllsUI>()->Deactivate();
  RunFor(3);
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
  engine::Input::ReleaseAll();
  Frame::Run();
}

TEST_F(MatchHud, ADragThatRunsOutOfGlassOnTheShootersSideTurnsHimToThatOne) {
  struct Case {
    float To;      // widths of the glass
    int Slot = 0;  // 2: he aims a grenade
  };
  for (const auto& [to, slot] : {Case{0.97f}, Case{0.03f}, Case{0.03f, 2}}) {
    SCOPED_TRACE(format("{} {}", to, slot));
    Saved->SetItemCount("Weapon_Grenade_FR1", 1, true);
    Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
    HideWhileFoeStandsAside();
    He->EquipController->SelectWeapon(slot);
    Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Rival; });
    const uint32_t stood = Me->CurrentWaypoint.Id();
    const float width = float(engine::Screen::Width());
    engine::Input::Press(1, {0.5f * width, 500});
    RunFor(0.5f);
    ShootPast(Foe);
    RunFor(0.6f);
    for (float done = 0.1f; done < 1.05f; done += 0.1f) {
      engine::Input::MoveTo(1, {engine::Lerp(0.5f, to, done) * width, 500});
      Frame::Run();
    }
    RunFor(1);
    const bool isHisSide = to < 0.5f && slot == 0;
    EXPECT_EQ(Me->CurrentWaypoint.Id() != stood, isHisSide);
    EXPECT_EQ(Player->TargetSelector()->SelectedTarget == Foe->SelfTarget(), isHisSide);
    engine::Input::Release(1);
    Frame::Run();
  }
}

TEST_F(MatchHud, AFingerAtTheGlasssEdgeOnTheShootersSideTurnsHimToThatOne) {
  enum Touches { Press, PressOnceTheSignIsGone, PressLow, DragFromHisMan, ShortDrag };
  for (const Touches touch : {Press, PressOnceTheSignIsGone, PressLow, DragFromHisMan, ShortDrag}) {
    SCOPED_TRACE(int(touch));
    const uint32_t stood = FaceRivalWhileFoeStandsAside();
    const Vec2 size{float(engine::Screen::Width()), float(engine::Screen::Height())};
    const Vec2 edge{0.04f * size.x, (touch == PressLow ? 0.3f : 0.6f) * size.y},
        inner{(touch == ShortDrag ? 0.12f : 0.3f) * size.x, edge.y};
    ShootPast(Foe);
    RunFor(touch == PressOnceTheSignIsGone ? 5 : 0.6f);
    const bool drags = touch == DragFromHisMan || touch == ShortDrag;
    engine::Input::Press(1, drags ? inner : edge);
    RunFor(0.2f);
    if (drags)
      for (float way = 0.1f; way < 1.05f; way += 0.1f)
        engine::Input::MoveTo(1, engine::Lerp(inner, edge, way)), Frame::Run();
    RunFor(1);
    EXPECT_EQ(Me->CurrentWaypoint.Id() != stood, touch != PressLow);
    engine::Input::Release(1);
    Frame::Run();
  }
}

TEST_F(MatchHud, InAnotherCoverAFingerAtTheEdgeNoLongerMeansWhoFiredAtTheFormer) {
  FaceRivalWhileFoeStandsAside();
  ShootPast(Foe);
  RunFor(0.6f);
  Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S2")));
  Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Rival; });
  RunFor(0.5f);
  ASSERT_FALSE(In("*Flanked/From")->Active() || PlayerPlacement::IsInPicture(*Foe));
  const uint32_t stood = Me->CurrentWaypoint.Id();
  engine::Input::Press(1, {0.04f * float(Screen::Width()), 0.6f * float(Screen::Height())});
  RunFor(1);
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
  EXPECT_EQ(Player->TargetSelector()->SelectedTarget, Rival->SelfTarget());
  engine::Input::Release(1);
  Frame::Run();
}

TEST_F(MatchHud, AFingerThatLeavesTheEdgeAndComesBackTurnsHimToWhoFiresFromThere) {
  const uint32_t stood = FaceRivalWhileFoeStandsAside();
  const Vec2 size{float(engine::Screen::Width()), float(engine::Screen::Height())};
  const Vec2 edge{0.04f * size.x, 0.6f * size.y}, inner{0.2f * size.x, edge.y};
  engine::Input::Press(1, edge);
  RunFor(0.6f);
  ShootPast(Foe);
  RunFor(0.6f);
  ASSERT_EQ(Me->CurrentWaypoint.Id(), stood) << "it may only rest";
  for (float way = 0.1f; way < 2.05f; way += 0.1f)
    engine::Input::MoveTo(1, engine::Lerp(edge, inner, way < 1 ? way : 2 - way)), Frame::Run();
  RunFor(1);
  EXPECT_NE(Me->CurrentWaypoint.Id(), stood);
  engine::Input::Release(1);
  Frame::Run();
}

TEST_F(MatchHud, AFingerAtTheEdgeThatMeantSomethingElseTurnsHimNowhere) {
  enum Touches { Rests, AsItComes, SecondOnHisMan };
  for (const Touches touch : {Rests, AsItComes, SecondOnHisMan}) {
    SCOPED_TRACE(int(touch));
    const uint32_t stood = FaceRivalWhileFoeStandsAside();
    const Vec2 size{float(engine::Screen::Width()), float(engine::Screen::Height())};
    const Vec2 edge{0.04f * size.x, 0.6f * size.y};
    if (touch != AsItComes) engine::Input::Press(1, edge), RunFor(1);
    const Vec3 heart = engine::Camera::Main()->WorldToScreen(Rival->SelfTarget()->AimTransform()->Position());
    if (touch == SecondOnHisMan) engine::Input::Press(2, {heart.x, heart.y}), RunFor(0.5f);
    ShootPast(Foe);
    RunFor(0.1f);
    if (touch == AsItComes) engine::Input::Press(1, edge);
    RunFor(2);
    EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
    EXPECT_NE(Player->TargetSelector()->SelectedTarget, Foe->SelfTarget());
    engine::Input::ReleaseAll();
    Frame::Run();
  }
}

TEST_F(MatchHud, AFingerThatWasDraggedToTheEdgeTurnsHimNowhereOnceAnotherAimsNorWhenItHasOnlySlippedThere) {
  enum Touches { SecondOnHisMan, SecondBesideHim, SecondIsGone, Slips, GoesUp };
  for (const Touches touch : {SecondOnHisMan, SecondBesideHim, SecondIsGone, Slips, GoesUp}) {
    SCOPED_TRACE(int(touch));
    const uint32_t stood = FaceRivalWhileFoeStandsAside();
    const Vec2 size{float(engine::Screen::Width()), float(engine::Screen::Height())};
    const Vec2 from{(touch < Slips ? 0.3f : 0.11f) * size.x, 0.55f * size.y};
    const Vec2 to{(touch < Slips ? 0.04f : 0.09f) * size.x, (touch == GoesUp ? 0.6f : 0.55f) * size.y};
    RunFor(0.6f);  // no press means whom the view swung past
    engine::Input::Press(1, from);
    RunFor(0.3f);
    if (touch >= Slips) ShootPast(Foe), RunFor(0.6f);
    for (float way = 0.1f; way < 1.05f; way += 0.1f)
      engine::Input::MoveTo(1, engine::Lerp(from, to, way)), Frame::Run();
    if (touch < Slips) {
      const Vec3 heart = engine::Camera::Main()->WorldToScreen(Rival->SelfTarget()->AimTransform()->Position());
      engine::Input::Press(2, {heart.x + (touch == SecondBesideHim ? 0.1f * size.y : 0), heart.y});
      RunFor(0.3f);
      if (touch == SecondIsGone) engine::Input::Release(2);
      ShootPast(Foe);
    }
    RunFor(1);
    EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
    EXPECT_EQ(Player->TargetSelector()->SelectedTarget, Rival->SelfTarget());
    engine::Input::ReleaseAll();
    Frame::Run();
  }
}

TEST_F(MatchHud, AFingerThatStaysAtTheEdgeTurnsHimNowhereOnceTheControlsAreOff) {
  const uint32_t stood = FaceRivalWhileFoeStandsAside();
  const Vec2 size{float(engine::Screen::Width()), float(engine::Screen::Height())};
  RunFor(0.5f);
  ShootPast(Foe);
  RunFor(0.2f);
  engine::Input::Press(1, {0.04f * size.x, 0.6f * size.y});
  RunFor(0.1f);
  Scenes::FindFirst<PlayerControllsUI>()->Deactivate();
  RunFor(3);
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
  engine::Input::ReleaseAll();
  Frame::Run();
}

TEST_F(MatchHud, AThumbThatHasTurnedHimRoundFromTheGlasssFootLeadsOnFromTheCrosshair) {
  const uint32_t stood = FaceRivalWhileFoeStandsAside();
  const float width = float(engine::Screen::Width());
  engine::Input::Press(1, {0.5f * width, 500});
  RunFor(0.5f);
  ShootPast(Foe);
  RunFor(0.6f);
  for (float done = 0.1f; done < 1.05f; done += 0.1f)
    engine::Input::MoveTo(1, {engine::Lerp(0.5f, 0.03f, done) * width, 500}), Frame::Run();
  RunFor(1.5f);
  ASSERT_NE(Me->CurrentWaypoint.Id(), stood);
  ASSERT_EQ(Player->TargetSelector()->SelectedTarget, Foe->SelfTarget());
  auto* controls = Scenes::FindFirst<PlayerControllsUI>();
  const Vec2 before = controls->CrosshairPixel();
  for (float way = 0.02f; way < 0.31f; way += 0.02f)
    engine::Input::MoveTo(1, {(0.03f + way) * width, 500}), Frame::Run();
  const Vec2 after = controls->CrosshairPixel();
  EXPECT_NEAR(after.y, before.y, 60);
  EXPECT_GT(after.x, before.x + 0.15f * width) << before.x;
  engine::Input::Release(1);
  Frame::Run();
}

TEST_F(MatchHud, ASecondFingerThatLeadsFromHisManIsNotTakenForTheOneAtTheEdge) {
  const uint32_t stood = FaceRivalWhileFoeStandsAside();
  const Vec2 size{float(engine::Screen::Width()), float(engine::Screen::Height())};
  engine::Input::Press(1, {0.04f * size.x, 0.6f * size.y});
  RunFor(0.6f);
  engine::Input::Press(2, {0.7f * size.x, 0.3f * size.y});
  RunFor(0.3f);
  ShootPast(Foe);
  RunFor(0.6f);
  for (float x = 0.7f; x > 0.5f; x -= 0.02f) engine::Input::MoveTo(2, {x * size.x, 0.3f * size.y}), Frame::Run();
  RunFor(1);
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
  engine::Input::ReleaseAll();
  Frame::Run();
}

TEST_F(MatchHud, ADragToTheGlasssEdgeThatHasComeToSomebodyStaysOnHimWhoeverFiresFromThatSide) {
  for (const bool isLauncher : {false, true}) {
    SCOPED_TRACE(isLauncher);
    Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
    HideWhileFoeStandsAside();
    He->WeaponController->Context.Weapon->ShootOnlyAtDamageable = !isLauncher;
    Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Rival; });
    const uint32_t stood = Me->CurrentWaypoint.Id();
    const float width = float(engine::Screen::Width());
    engine::Input::Press(1, {0.3f * width, 500});
    RunFor(0.6f);
    const Vec3 seen = Camera::Main()->WorldToScreen(Rival->SelfTarget()->AimTransform()->Position());
    const engine::ViewRay ray = Camera::Main()->ScreenToRay({seen.x - 0.25f * width, seen.y});
    const Vec3 place = ray.Origin + ray.Direction * ((6 - ray.Origin.z) / ray.Direction.z);
    Rival->Controlled->Motion->Disable();
    Rival->Controlled->Self()->SetPosition({place.x, 0, 6});
    for (float thumb = 0.25f; thumb > 0.04f; thumb -= 0.05f) {
      engine::Input::MoveTo(1, {thumb * width, 500});
      Frame::Run();
    }
    for (int i = 0; i < 15; ++i) ShootPast(Foe), RunFor(0.1f);
    EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
    EXPECT_EQ(Player->TargetSelector()->SelectedTarget, Rival->SelfTarget());
    engine::Input::Release(1);
    RunFor(0.3f);
    EXPECT_EQ(Me->CurrentWaypoint.Id(), stood) << "as it is lifted";
    EXPECT_EQ(Player->TargetSelector()->SelectedTarget, Rival->SelfTarget());
  }
}

TEST_F(MatchHud, OnceTheManToWhomADragHasLedFallsTheThumbAtTheEdgeDoesNotTurnHimFromTheNext) {
  const uint32_t stood = FaceRivalWhileFoeStandsAside();
  const float width = float(engine::Screen::Width());
  engine::Input::Press(1, {0.3f * width, 500});
  RunFor(0.6f);
  const Vec3 seen = Camera::Main()->WorldToScreen(Rival->SelfTarget()->AimTransform()->Position());
  auto placeAt = [&](float x) {
    const engine::ViewRay ray = Camera::Main()->ScreenToRay({x, seen.y});
    return ray.Origin + ray.Direction * ((6 - ray.Origin.z) / ray.Direction.z);
  };
  const Vec3 place = placeAt(seen.x - 0.25f * width);
  Rival->Controlled->Motion->Disable();
  Rival->Controlled->Self()->SetPosition({place.x, 0, 6});
  for (float thumb = 0.25f; thumb > 0.04f; thumb -= 0.05f) engine::Input::MoveTo(1, {thumb * width, 500}), Frame::Run();
  RunFor(1);
  auto* next = Object::Create("Next")->Add<SelectableAttackTarget>();
  next->Self()->SetPosition(placeAt(0.6f * width));
  next->Tag = Rival->SelfTarget()->Tag;
  ShootPast(Foe);
  RunFor(0.6f);
  Kill(Rival);
  Wait([&] { return Player->TargetSelector()->SelectedTarget == next; });
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
  engine::Input::Release(1);
  Frame::Run();
}

TEST_F(MatchHud, OnceHeHasTurnedToTheShooterWhomAFingerAskedForTheNextPressFiresAtThatOne) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  HideWhileFoeStandsAside();
  Player->TargetSelector()->KeepsShown = true;
  Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Rival; });
  RunFor(0.5f);
  ShootPast(Foe);
  RunFor(0.5f);
  const uint32_t stood = Me->CurrentWaypoint.Id();
  engine::Input::Press(1, Ui::CenterOf(In("*Flanked/From")).Pixel);
  engine::Input::Release(1);
  Wait([&] { return Me->CurrentWaypoint.Id() != stood; });
  RunFor(0.1f);
  EXPECT_EQ(Player->TargetSelector()->SelectedTarget, Foe->SelfTarget());
  engine::Input::Press(1, {400, 300});
  RunFor(0.1f);
  EXPECT_EQ(Player->TargetSelector()->SelectedTarget, Foe->SelfTarget());
  engine::Input::Release(1);
}

TEST_F(MatchHud, WhoLeansOutInVainTurnsToWhoHitsHimFromOutsideThePicture) {
  AimWhileFoeStandsAside();
  const uint32_t stood = Me->CurrentWaypoint.Id();
  He->Input->Shooting = false;  // whom he aimed at has hidden
  ShootPast(Foe);
  RunFor(0.3f);
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood) << "that one may look out again";
  Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Foe; });
}

TEST_F(MatchHud, WhoLeansOutInVainDoesNotWaitForWhoHasLeftThePicture) {
  AimWhileFoeStandsAside();
  He->Input->Shooting = false;
  Rival->Controlled->Motion->Disable();
  Rival->Controlled->Self()->SetPosition(Me->TacticalPosition() - Vec3{0, 0, 9});
  for (int i = 0; i < 12; ++i) ShootPast(Foe), RunFor(0.1f);
  EXPECT_EQ(Me->CombatTarget, Foe);
}

TEST_F(MatchHud, WhoLeansOutInVainTurnsToWhomHeCouldHitOutsideThePicture) {
  AimWhileFoeStandsAside();
  const uint32_t stood = Me->CurrentWaypoint.Id();
  auto* wall = Object::Create("Wall")->Add<engine::BoxCollider>();
  wall->Size = {3, 6, 0.2f};
  wall->Self()->SetPosition(Foe->AimPosition() - Vec3::Forward);
  He->Input->Shooting = false;  // whom he aimed at has hidden
  RunFor(1.5f);
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
  Object::Destroy(wall->Self());
  Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Foe; });
}

TEST_F(MatchHud, WhoLeansOutInVainIsNotKeptByANearerEnemyToWhomHeCannotTurn) {
  AimWhileFoeStandsAside();
  He->Input->Shooting = false;
  Point("S0")->Waypoint->Self()->SetPose({3, 0, -8}, Quat::Euler({0, 45, 0}));
  Put(Rival, "S0");  // behind him
  Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Foe; });
}

TEST_F(MatchHud, WhoSeesOneWhomHisGunCannotReachIsTurnedToWhomItCan) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  HideWhileFoeStandsAside();
  Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Rival; });
  auto* crate = Object::Create("Crate")->Add<engine::BoxCollider>();  // the camera looks over it
  crate->Size = {1, 1.62f, 0.2f};
  crate->Self()->SetPosition({6.2f, 0.81f, -4.9f});
  RunFor(1);
  ASSERT_TRUE(Player->TargetSelector()->CanBeHit(Rival->SelfTarget()));
  for (const float leansOutFor : {2, 2, 6}) {
    engine::Input::Press(1, {400, 300});
    RunFor(leansOutFor);
    engine::Input::Release(1);
    RunFor(1);
  }
  EXPECT_EQ(Me->CombatTarget, Foe);
}

TEST_F(MatchHud, WhileAFingerLeadsHisAimHeIsNotTurned) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  Health->DamageInShelter = true;
  Foe->BotDecisionsEnabled = false;
  Kill(Rival);
  Put(Foe, "N1");
  Put(Me, "S3");
  const uint32_t stood = Me->CurrentWaypoint.Id();
  engine::Input::Press(1, {400, 500});
  for (int i = 0; i < 90; ++i) {
    engine::Input::MoveTo(1, {400, 500 + 3 * float(i)});
    if (i % 30 == 0) ShootPast(Foe);
    Frame::Run();
  }
  EXPECT_TRUE(Me->Placement->IsPlayerExposed());
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
  engine::Input::Release(1);
  Wait([&] { return Me->CombatTarget == Foe; });
}

TEST_F(MatchHud, OnARunToTheSideTheCameraKeepsLookingAtTheFight) {
  Open();
  Put(Me, "S0");
  Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S3")));
  while (!Me->IsStationaryInCover()) {
    Frame::Run();
    ASSERT_GT(Camera::Main()->Self()->Forward().z, 0.8f);
  }
}

TEST_F(MatchHud, WhoFallsBackFromAGrenadeKeepsTheFightInView) {
  Open();
  Move("S0", {-2, 0, -14}, 0);
  for (const char* point : {"S2", "S3"}) Point(point)->SetEnabled(false);
  Kill(Foe);
  Kill(Rival);
  Put(Me, "S1");
  FleeFrag();
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "S0");
  while (!Me->IsStationaryInCover()) {
    Frame::Run();
    ASSERT_GT(Camera::Main()->Self()->Forward().z, 0.8f);
  }
}

// He is sent on as he comes there, or killed on the way and back in the match.
TEST_F(MatchHud, OnceHeHasFledAGrenadeHeSeesAgainWhereHeRuns) {
  for (const bool dies : {true, false}) {
    Open(R"("RespawnDelay": 0.5)");
    Move("S0", {-2, 0, -14}, 0);
    for (const char* point : {"S2", "S3"}) Point(point)->SetEnabled(false);
    if (dies) HoldFire();
    else LeaveOnlyTheWayOn();
    Put(Me, "S1");
    FleeFrag();
    RunFor(0.4f);
    Scenes::FindObject("/Frag")->SetActive(false);  // it has burst
    if (dies) {
      Manager->Targets = {Scenes::FindObject("/Middle")};
      for (const char* point : {"S2", "S3"}) Point(point)->SetEnabled(true);
      Health->DamageInShelter = Health->DamageOutOfShelter = true;
      Wait([&] { return Kill(Me), !He->IsAlive(); });
      Wait([&] { return Me->IsOperational() && Me->IsMoving(); });
    } else {
      Move("S1", {5, 0, -6}, 0);
      Wait([&] { return Tappable("*Advance"); });
      TapOn("*Advance");
      Wait([&] { return NameOf(Me->CurrentNavigation) == "S1"; });
      RunFor(1);
    }
    Frame::Run();
    const Vec3 way = (Me->CurrentNavigation.PointPose.Position - He->Self()->Position()).Flat();
    EXPECT_LT(engine::Angle(Camera::Main()->Self()->Forward().Flat(), way), 20) << dies;
  }
}

TEST_F(MatchHud, OnARunTheViewDoesNotSwingAsHisOpponentPassesBehindThings) {
  std::string walls;
  for (const float x : {-4.5f, -1.5f, 1.5f, 4.5f})
    walls += format(R"({}{{ "name": "Wall", "at": [{}, 1.5, 3],
                          "components": [ {{ "type": "BoxCollider", "Size": [1.6, 3, 0.4] }} ] }})",
                    walls.empty() ? "" : ", ", x);
  Open("", walls);
  Kill(Rival);
  Put(Foe, "N0");
  HoldFire();
  Put(Me, "S0");
  RunFor(0.5f);
  Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S3")));
  Foe->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("N3")));
  while (!Me->IsStationaryInCover()) {
    Frame::Run();
    ASSERT_GT(Camera::Main()->Self()->Forward().z, 0.7f);
  }
}

TEST_F(MatchHud, WhoIsSentOffAsHeThrowsLooksAfterHisGrenadeUntilHeSetsOut) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  Saved->SetItemCount("Weapon_Grenade_FR1", 1, true);
  Move("S3", {6, 0, -8}, -120);
  Put(Me, "S0");
  He->EquipController->SelectWeapon(2);
  RunFor(1.5f);
  engine::Input::Press(1, {300, 500});
  RunFor(1);
  engine::Input::Release(1);
  Frame::Run();
  ASSERT_TRUE(He->WeaponController->Context.IsThrowingAction());
  Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S3")));
  for (; He->WaitGoToAction(); Frame::Run()) ASSERT_GT(Camera::Main()->Self()->Forward().z, 0.9f);
  EXPECT_TRUE(Me->IsMoving());
}

TEST_F(MatchHud, WhoComesToHisCoverWithAFingerDownFirstFightsWhomHeSees) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
  Put(Rival, "N3");
  Put(Foe, "N1");  // outside the picture
  Put(Me, "S0");
  Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S3")));
  const uint32_t sent = Me->CurrentWaypoint.Id();
  engine::Input::Press(1, {400, 500});
  Wait([&] { return Me->IsStationaryInCover() && He->Input->Shooting; });
  EXPECT_EQ(Me->CurrentWaypoint.Id(), sent);
  EXPECT_EQ(Me->CombatTarget, Rival);
}

TEST_F(MatchHud, WhoComesToHisCoverWithAFingerDownAimsAtWhomItFacesNotAtWhomHeSawBefore) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
  Move("S3", {2, 0, -7}, 0);
  Move("N3", {2, 0, 5}, 180);
  Move("N1", {4.2f, 0, 9}, 180);
  Put(Rival, "N3");
  Put(Foe, "N1");
  Put(Me, "S0");
  PVPNavigationResult goal = PVPNavigationResult::FromSettings(*Point("S3"));
  goal.SuggestedCombatTarget = Rival;
  Me->ApplyNavigation(goal);
  RunFor(0.5f);
  Player->TargetSelector()->SuggestTarget(Foe->SelfTarget());
  engine::Input::Press(1, {400, 500});
  Wait([&] { return Me->IsStationaryInCover() && He->Input->Shooting; });
  RunFor(0.3f);
  EXPECT_EQ(Player->TargetSelector()->SelectedTarget, Rival->SelfTarget());
}

// He runs east to a cover that looks north-east.
TEST_F(MatchHud, WhoComesToHisCoverFacesWhomHeSeesAndIsNotTurnedAfterwards) {
  enum Cases {
    SeesFoe,
    GoesForRival,
    MeansRival,
    ChoseRival,
    RivalIsMuchNearer,
    OnlyRivalAside,
    Nobody,
    NobodyBeforeHisGoal
  };
  for (const Cases now : {SeesFoe, GoesForRival, MeansRival, ChoseRival, RivalIsMuchNearer, OnlyRivalAside, Nobody,
                          NobodyBeforeHisGoal}) {
    SCOPED_TRACE(int(now));
    if (now == ChoseRival) Open(R"("FlagCaptureZone": "/Flag")", FlagAt("[11, 0, 1]"));  // Foe raises it
    else Open();
    dynamic_cast<HumanoidMotionNav&>(*He->Motion).ApplyCameraOffsetsDistance = 3;  // as in the arenas
    Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
    Move("S3", {2, 0, -7}, 45);
    Move("N1", {11.2f, 0, 0.7f}, -130);
    if (now == OnlyRivalAside) Move("N3", {2, 0, 6}, 180);
    else if (now == GoesForRival) Move("N3", {12.3f, 0, 5.3f}, -140);  // seen, too, but farther away
    else if (now == RivalIsMuchNearer) Move("N3", {7.8f, 0, -5.4f}, -105);
    else Move("N3", {10.7f, 0, -4.7f}, -105);  // nearer, but outside the picture
    Put(Foe, "N1");
    Put(Rival, "N3");
    Put(Me, "S0");
    if (now >= OnlyRivalAside) Kill(Foe);
    if (now >= Nobody) Kill(Rival);
    if (now == NobodyBeforeHisGoal) {
      Manager->Targets = {Scenes::FindObject("/Middle")};
      Manager->Targets[0]->SetPosition({2, 0, 3});
    }
    PVPNavigationResult goal = PVPNavigationResult::FromSettings(*Point("S3"));
    if (now == GoesForRival || now == ChoseRival) goal.SuggestedCombatTarget = Rival;
    Me->ApplyNavigation(goal);
    if (now == ChoseRival) Me->Run->WillFace(Rival.Get());
    const uint32_t sent = Me->CurrentWaypoint.Id();
    if (now == MeansRival) Player->TargetSelector()->Mean(Rival->SelfTarget());
    Wait([&] { return Me->IsStationaryInCover(); });
    const float yaw = Me->CurrentPlacementPose().Rotation.EulerAngles().y;
    EXPECT_NEAR(yaw, (std::array{50, 40, 75, 75, 75, 0, 45, 10}[now]), 3);
    RunFor(1);
    const Ref<PVPPlayerController> fights = now == SeesFoe ? Foe : now >= Nobody ? nullptr : Rival;
    EXPECT_EQ(Me->CombatTarget, fights);
    EXPECT_TRUE(!fights || PlayerPlacement::IsInPicture(*fights));
    EXPECT_EQ(Me->CurrentWaypoint.Id(), sent);
  }
}

TEST_F(MatchHud, WhoComesToHisCoverFacesWhomAFingerMeansThoughThatOneHasDucked) {
  Open();
  Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
  Move("S3", {2, 0, -7}, 45);
  Move("N1", {14, 0, -7}, -90);
  Move("N3", {10, 0, 1}, -135);
  Put(Foe, "N1");
  Put(Rival, "N3");
  Put(Me, "S0");
  auto* wall = Object::Create("Wall")->Add<engine::BoxCollider>();
  wall->Size = {4, 4, 0.2f};
  wall->Self()->SetPose({9.3f, 1, 0.3f}, Quat::Euler(0, 45, 0));
  Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S3")));
  Player->TargetSelector()->Mean(Rival->SelfTarget());
  Wait([&] { return Me->IsStationaryInCover(); });
  EXPECT_NEAR(Me->CurrentPlacementPose().Rotation.EulerAngles().y, 45, 3) << "Foe stands in the open, at 90";
}

TEST_F(MatchHud, WhoComesToACoverThatKeepsHimFromFacingWhomAFingerMeansFacesWhomHeSees) {
  Open();
  Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
  Move("S3", {2, 0, -7}, 45);
  Move("N1", {8, 0, -7}, -90);
  Move("N3", {-14, 0, -8}, 90);  // behind him
  Put(Foe, "N1");
  Put(Rival, "N3");
  Put(Me, "S0");
  Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S3")));
  Player->TargetSelector()->Mean(Rival->SelfTarget());
  Wait([&] { return Me->IsStationaryInCover(); });
  EXPECT_NEAR(Me->CurrentPlacementPose().Rotation.EulerAngles().y, 90, 3);
}

TEST_F(MatchHud, WhoRunsOutOfHisWindowAsHeComesIsLeftForWhomHeSees) {
  Open();
  Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
  Move("S3", {2, 0, -7}, 45);
  Move("N1", {2, 0, 5}, 180);
  Move("N3", {5.5f, 0, -5.5f}, -135);
  Move("N2", {4, 0, -14}, 0);  // behind him
  Put(Foe, "N1");
  Put(Rival, "N3");
  Put(Me, "S0");
  Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S3")));
  Wait([&] { return Distance(Me->CurrentNavigation.PointPose.Position, He->Self()->Position()) < 5; });
  Rival->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("N2")));
  Wait([&] { return Me->CombatTarget == Rival; });
  Wait([&] { return Me->IsStationaryInCover(); });
  EXPECT_NEAR(Me->CurrentPlacementPose().Rotation.EulerAngles().y, 0, 3);
}

TEST_F(MatchHud, WhomHeWillFaceStaysTheOneThoughSomethingHidesHimForAMoment) {
  Open(R"("Targets": ["/Middle"])");
  Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
  Move("S3", {2, 0, -7}, 45);
  Move("N1", {14, 0, -7}, -90);
  Put(Foe, "N1");
  Put(Me, "S0");
  Kill(Rival);
  auto* wall = Object::Create("Wall")->Add<engine::BoxCollider>();
  wall->Size = {0.2f, 4, 6};
  wall->Self()->SetPosition({9, -20, -7});
  Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S3")));
  Wait([&] { return Distance(Me->CurrentNavigation.PointPose.Position, He->Self()->Position()) < 2.4f; });
  auto faces = [&] { return Me->CurrentPlacementPose().Rotation.EulerAngles().y; };
  ASSERT_NEAR(faces(), 90, 3);
  wall->Self()->SetPosition({9, 1, -7});
  RunFor(0.1f);
  EXPECT_NEAR(faces(), 90, 3);
}

TEST_F(MatchHud, SentToFightSomebodyHeAimsAtThatOneOnceHeIsThere) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
  dynamic_cast<HumanoidMotionNav&>(*He->Motion).ApplyCameraOffsetsDistance = 3;
  Move("S3", {2, 0, -7}, 45);
  Move("N1", {14, 0, -7}, -90);
  Move("N3", {18, 0, -5}, -90);
  Put(Foe, "N1");
  Put(Rival, "N3");
  Put(Me, "S0");
  Player->TargetSelector()->SuggestTarget(Foe->SelfTarget());
  PVPNavigationResult goal = PVPNavigationResult::FromSettings(*Point("S3"));
  goal.SuggestedCombatTarget = Rival;
  Me->ApplyNavigation(goal);
  Wait([&] { return Me->IsStationaryInCover(); });
  RunFor(1);
  EXPECT_EQ(Me->CombatTarget, Rival);
  EXPECT_EQ(Player->TargetSelector()->SelectedTarget, Rival->SelfTarget());
}

TEST_F(MatchHud, WhoFiresAsHeArrivesAimsAtSomebodyAtOnceAndADragLeadsOnFromThere) {
  SeeBoth();
  Move("S1", {0, 0, -20}, 0);  // from there both are in the picture
  Put(Me, "S0");
  Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S1")));
  Wait([&] { return (Point("S1")->Self()->Position() - He->Self()->Position()).Length() < 1; });
  Vec2 thumb{400, 500};
  engine::Input::Press(1, thumb);
  Wait([&] { return He->CombatController->IsCombatReady(); });
  RunFor(0.1f);
  const auto& controls = *Scenes::FindFirst<PlayerControllsUI>();
  auto heartOf = [](const PVPPlayerController& enemy) {
    const Vec3 seen = Camera::Main()->WorldToScreen(enemy.SelfTarget()->AimTransform()->Position());
    return Vec2{seen.x, seen.y};
  };
  const bool atFoe = Player->TargetSelector()->SelectedTarget == Foe->SelfTarget();
  const PVPPlayerController &first = *(atFoe ? Foe : Rival), &other = *(atFoe ? Rival : Foe);
  EXPECT_LT(Distance(controls.CrosshairPixel(), heartOf(first)), 20);
  RunFor(0.1f);
  const Vec2 way = heartOf(other) - controls.CrosshairPixel();
  for (int i = 0; i < 15; ++i) {
    engine::Input::MoveTo(1, thumb += way / 15);
    Frame::Run();
  }
  EXPECT_LT(Distance(controls.CrosshairPixel(), heartOf(other)), 50);
}

TEST_F(MatchHud, AFingerThatHasRunOutOfGlassTurnsTheViewOnToThatSide) {
  SeeBoth();
  Kill(Foe);
  Kill(Rival);
  auto* controls = Scenes::FindFirst<PlayerControllsUI>();
  Scenes::FindFirst<GuardedCamera>()->Sight = He->Body->IKController->LookAtPoint;
  const float width = float(engine::Screen::Width());
  struct Case {
    float Rate, From, Up;  // Up: pixels
    float Turns;           // degrees, at least; 0: not at all
  };
  for (const Case& each : {Case{0, 0.5f, 0, 0}, {0.8f, 0.95f, 150, 0}, {0.8f, 0.5f, 0, 20}}) {
    controls->EdgeLeadRate = each.Rate;
    RunFor(1);
    engine::Input::Press(1, {each.From * width, 500});
    RunFor(0.5f);
    for (float done = 0; done < 1; done += 0.08f) {
      engine::Input::MoveTo(1, {engine::Lerp(each.From, 0.97f, done) * width, 500 + each.Up * done});
      Frame::Run();
    }
    const float before = Camera::Main()->Self()->Angles().y;
    RunFor(2);
    const float turned = engine::DeltaAngle(before, Camera::Main()->Self()->Angles().y);
    EXPECT_TRUE(each.Turns > 0 ? turned > each.Turns : std::abs(turned) < 5) << turned;
    engine::Input::Release(1);
  }
}

TEST_F(MatchHud, AFingerThatHasRunOutOfGlassTurnsTheViewOnAlsoWhereOneThatRestsIsHelpedSooner) {
  SeeBoth();
  Kill(Foe);
  Kill(Rival);
  Player->TargetSelector()->WaitsForSomebody = 0.5f;  // as in a match
  Scenes::FindFirst<PlayerControllsUI>()->EdgeLeadRate = 1.5f;
  Scenes::FindFirst<GuardedCamera>()->Sight = He->Body->IKController->LookAtPoint;
  const float width = float(engine::Screen::Width());
  RunFor(1);
  Vec2 thumb{0.5f * width, 500};
  engine::Input::Press(1, thumb);
  RunFor(0.5f);
  for (; thumb.x < 0.97f * width; Frame::Run()) engine::Input::MoveTo(1, thumb += Vec2{0.04f * width, 0});
  const float before = Camera::Main()->Self()->Angles().y;
  RunFor(2);
  EXPECT_GT(engine::DeltaAngle(before, Camera::Main()->Self()->Angles().y), 25);
  engine::Input::Release(1);
}

TEST_F(MatchHud, AtTheGlasssEdgeTheViewTurnsOnlyUntilAnEnemyIsReached) {
  SeeBoth();
  Kill(Foe);
  Move("N2", {4.5f, 0, 6}, 180);
  Put(Rival, "N2");
  Scenes::FindFirst<GuardedCamera>()->Sight = He->Body->IKController->LookAtPoint;
  auto* controls = Scenes::FindFirst<PlayerControllsUI>();
  controls->EdgeLeadRate = 0.8f;
  const float width = float(engine::Screen::Width());
  Vec2 thumb{0.5f * width, 500};
  engine::Input::Press(1, thumb);
  RunFor(0.5f);
  for (; thumb.x > 0.2f * width; Frame::Run()) engine::Input::MoveTo(1, thumb -= Vec2{0.05f * width, 0});
  for (; thumb.x < 0.97f * width; Frame::Run()) engine::Input::MoveTo(1, thumb += Vec2{0.05f * width, 0});
  RunFor(2);
  EXPECT_TRUE(controls->HoldsAimOn(Rival->SelfTarget()));
  EXPECT_TRUE(PlayerPlacement::IsInPicture(*Rival));
  engine::Input::Release(1);
}

TEST_F(MatchHud, AtTheGlasssEdgeHeTurnsToWhoStandsWhereTheViewDoesNotFollow) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  Move("N3", {14, 0, 2}, 180);  // 45 degrees to his right, 79 from Foe
  HideWhileFoeStandsAside();
  Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Rival; });
  Scenes::FindFirst<GuardedCamera>()->Sight = He->Body->IKController->LookAtPoint;
  Scenes::FindFirst<PlayerControllsUI>()->EdgeLeadRate = 1.5f;
  const uint32_t stood = Me->CurrentWaypoint.Id();
  const float width = float(engine::Screen::Width());
  engine::Input::Press(1, {0.6f * width, 300});
  RunFor(0.5f);
  for (float thumb = 0.5f; thumb > 0.04f; thumb -= 0.05f) {
    engine::Input::MoveTo(1, {thumb * width, 300});
    Frame::Run();
  }
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
  Wait([&] { return Me->CombatTarget == Foe && He->Input->Shooting; });
  EXPECT_EQ(Player->TargetSelector()->SelectedTarget, Foe->SelfTarget());
  engine::Input::Release(1);
}

TEST_F(MatchHud, WhoeverTheMatchWouldHaveHimFightHisAimStaysOnWhomHeCanHit) {
  SeeBoth();
  engine::Input::Press(1, {400, 500});
  Wait([&] { return He->CombatController->CanShoot(); });
  const Ref<AttackTarget> aimedAt = Player->TargetSelector()->SelectedTarget;
  Me->ClearCombatTarget();
  Me->AssignCombatTarget(aimedAt == Foe->SelfTarget() ? Rival.Get() : Foe.Get());
  EXPECT_TRUE(Me->AttackAllowed);
  EXPECT_EQ(Player->TargetSelector()->SelectedTarget, aimedAt);
}

TEST_F(MatchHud, AGrenadeThatHeAimsKeepsToItsPlaceWhomeverHeShallFightNext) {
  SeeBoth();
  He->EquipController->SelectWeapon(2);
  Wait([&] { return He->WeaponController->Context.IsThrowType(); });
  RunFor(0.5f);
  engine::Input::Press(1, {300, 300});
  Wait([&] { return He->WeaponController->Context.IsThrowingAction(); });
  RunFor(1);
  const Ref<AttackTarget> aimedAt = Player->TargetSelector()->SelectedTarget;
  ASSERT_TRUE(aimedAt);
  const bool atFoe = aimedAt == Foe->SelfTarget();
  Kill(atFoe ? Foe : Rival);
  RunFor(2);
  EXPECT_NE(Player->TargetSelector()->SelectedTarget, (atFoe ? Rival : Foe)->SelfTarget());
  engine::Input::Release(1);
}

TEST_F(MatchHud, WhereHeHidesNobodyTakesHimFromWhomHisCrosshairShowsUntilThatOneHidesToo) {
  SeeBoth();
  PlayerTargetSelector& selector = *Player->TargetSelector();
  Wait([&] { return Me->AttackAllowed && selector.SelectedTarget; });
  const bool showsFoe = selector.SelectedTarget == Foe->SelfTarget();
  PVPPlayerController *shown = (showsFoe ? Foe : Rival).Get(), *other = (showsFoe ? Rival : Foe).Get();
  auto isOffered = [&] {
    Me->Placement->DirectPlayerCrosshair(other->SelfTarget());
    return Me->Correction->TryPreparePlayerAutoAttackPosition(other, false);
  };
  EXPECT_FALSE(isOffered());
  EXPECT_EQ(selector.SelectedTarget, shown->SelfTarget());
  auto* wall = Object::Create("Wall")->Add<engine::BoxCollider>();
  wall->Size = {3, 6, 0.2f};
  wall->Self()->SetPosition(shown->Controlled->Self()->Position() - Vec3::Forward);
  Frame::Run();
  EXPECT_FALSE(isOffered()) << "he may look out again";
  RunFor(2.5f);
  EXPECT_TRUE(isOffered());
  EXPECT_EQ(selector.SelectedTarget, other->SelfTarget());
}

TEST_F(MatchHud, OnceHeHasHadSomebodyToFightThePictureStandsStillUntilHeHidesOrSeesNobody) {
  enum Leaves { Hides, RunsOff, Falls };
  for (const Leaves how : {Hides, RunsOff, Falls}) {
    SCOPED_TRACE(int(how));
    Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
    HideWhileFoeStandsAside();
    const uint32_t stood = Me->CurrentWaypoint.Id();
    engine::Input::Press(1, {400, 300});
    Wait([&] { return He->CombatController->CanShoot(); });
    RunFor(0.5f);
    if (how == Hides) {
      auto* wall = Object::Create("Wall")->Add<engine::BoxCollider>();
      wall->Size = {3, 6, 0.2f};
      wall->Self()->SetPosition(Rival->Controlled->Self()->Position() - Vec3::Forward);
    } else if (how == RunsOff) {
      Rival->Controlled->Motion->Disable();
      Rival->Controlled->Self()->SetPosition({13, 0, 4});
    } else {
      Kill(Rival);
    }
    auto isHit = [&](float seconds) {
      for (float i = 0; i < seconds && Me->CurrentWaypoint.Id() == stood; i += 0.1f) {
        ShootPast(Foe);
        RunFor(0.1f);
      }
    };
    isHit(1.2f);
    EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
    isHit(5);
    EXPECT_EQ(Me->CombatTarget, Foe);
    engine::Input::Release(1);
  }
}

// He runs east to a cover that looks north-east.
TEST_F(MatchHud, WhomHisMarkerChoseHeFacesThereAndAfterwardsUnlessThatOneIsBehindAWall) {
  for (const bool isGone : {false, true}) {
    SCOPED_TRACE(isGone);
    Open(R"("FlagCaptureZone": "/Flag")", FlagAt("[8, 0, -7]"));  // Foe raises it
    dynamic_cast<HumanoidMotionNav&>(*He->Motion).ApplyCameraOffsetsDistance = 3;
    Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
    Move("S3", {2, 0, -7}, 45);
    Move("N1", {8, 0, -7}, -90);
    Move("N3", {2, 0, 10}, 180);
    Put(Foe, "N1");
    Put(Rival, "N3");
    Put(Me, "S0");
    Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S3")));
    Me->Run->WillFace(Rival.Get());
    auto* wall = Object::Create("Wall")->Add<engine::BoxCollider>();
    wall->Size = {8, 6, 0.2f};
    wall->Self()->SetPosition({2, isGone ? 2.f : -20.f, 8});
    Wait([&] { return Me->IsStationaryInCover(); });
    const uint32_t stands = Me->CurrentWaypoint.Id();
    EXPECT_NEAR(Me->CurrentPlacementPose().Rotation.EulerAngles().y, isGone ? 90 : 0, 3);
    RunFor(1);
    EXPECT_EQ(Me->CurrentWaypoint.Id(), stands) << "he is turned again";
  }
}

TEST_F(MatchHud, SentToFightOneAtTheFlagHeFacesThatOneThere) {
  Open(R"("FlagCaptureZone": "/Flag")", FlagAt("[8, 0, 0]"));
  Scenes::FindObject("/Flag")->SetLocalScale({5, 1, 5});
  dynamic_cast<HumanoidMotionNav&>(*He->Motion).ApplyCameraOffsetsDistance = 3;
  Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
  Move("S3", {2, 0, -7}, 45);
  Move("N1", {12, 0, -6}, -90);
  Move("N3", {4, 0, 5}, 180);
  Put(Foe, "N1");  // a little nearer
  Put(Rival, "N3");
  Put(Me, "S0");
  PVPNavigationResult goal = PVPNavigationResult::FromSettings(*Point("S3"));
  goal.SuggestedCombatTarget = Rival;
  Me->ApplyNavigation(goal);
  Wait([&] { return Me->IsStationaryInCover(); });
  EXPECT_EQ(Me->CombatTarget, Rival);
}

TEST_F(MatchHud, ForAWallNobodyIsTurnedFromWhomHeCanFight) {
  for (const bool isWalled : {false, true}) {
    SCOPED_TRACE(isWalled);
    Open();
    HideWhileFoeStandsAside();
    Move("N1", {1.2f, 0, -1.5f}, 135);
    Put(Foe, "N1");
    Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Rival; });
    ShootPast(Foe);
    auto* wall = Object::Create("Wall")->Add<engine::BoxCollider>();
    wall->Size = {3, 6, 0.2f};
    wall->Self()->SetPose({3, isWalled ? 1.f : -20.f, -3.5f}, Quat::Euler(0, -45, 0));
    RunFor(1);
    EXPECT_EQ(Me->CombatTarget, isWalled ? Rival : Foe);
  }
}

TEST_F(MatchHud, WhoHidesForAMomentBesideHisWindowIsNotLeftAtOnce) {
  SeeBoth();
  Me->AllowAutoAttackOutsideCurrentAngles = false;
  Move("N1", {-8, 0, 6}, 145);
  Move("N2", {2.5f, 0, 6}, 180);
  Move("S3", {0, 0, -6}, 0);
  Put(Foe, "N1");
  Put(Rival, "N2");
  Put(Me, "S3");
  const uint32_t stood = Me->CurrentWaypoint.Id();
  engine::Input::Press(1, {400, 500});
  Wait([&] { return He->Input->Shooting; });
  Me->AllowAutoAttackOutsideCurrentAngles = true;
  RunFor(3.5f);
  He->WeaponController->Context.Reloadable->SetBullets(20);
  auto* wall = Object::Create("Wall")->Add<engine::BoxCollider>();
  wall->Size = {3, 6, 0.2f};
  wall->Self()->SetPosition(Rival->Controlled->Self()->Position() - Vec3::Forward);
  RunFor(1);
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
  RunFor(1);
  EXPECT_EQ(Me->CombatTarget, Foe);
}

TEST_F(MatchHud, AtTheFlagWhoHidesTurnsFromOneFarOffToWhoRaisesItCloseByThoughHeReloads) {
  for (const bool raises : {true, false}) {
    SCOPED_TRACE(raises);
    Open(R"("FlagCaptureZone": "/Flag")", FlagAt(raises ? "[2, 0, -2]" : "[-9, 0, 9]"));
    HideWhileFoeStandsAside();
    Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Rival; });
    Fire(true);
    Wait([&] { return He->CombatController->CanShoot(); });
    Move("N1", {2, 0, -2}, 130);
    Put(Foe, "N1");
    EXPECT_EQ(Me->CombatTarget, Rival);
    Fire(false);
    He->WeaponController->Context.Reloadable->SetBullets(2);
    He->Reload();
    RunFor(1.5f);
    EXPECT_TRUE(He->WeaponController->IsReloading());
    EXPECT_EQ(Me->CombatTarget, raises ? Foe : Rival);
  }
}

TEST_F(MatchHud, WhileHisAimTrailsARunnerHeIsNotTurnedToSomebodyElse) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  HideWhileFoeStandsAside();
  const uint32_t stood = Me->CurrentWaypoint.Id();
  Scenes::FindFirst<PlayerControllsUI>()->lateShootingTime = 0;
  He->WeaponController->Context.FireMode = nullptr;  // with a shotgun he waits until he is on him
  Rival->Controlled->Motion->Disable();
  Rival->Controlled->Self()->SetPosition({4, 0, 6});
  engine::Input::Press(1, {400, 500});
  Wait([&] { return He->CombatController->CanShoot(); });
  for (int i = 0; i < 80; ++i) {
    Rival->Controlled->Self()->SetPosition({4 + 0.05f * float(i), 0, 6});
    Frame::Run();
  }
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
}

TEST_F(MatchHud, WhoCannotTurnBesideAComradeStillFightsWhomHeSees) {
  Open();
  Health->DamageInShelter = true;
  Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
  Put(Foe, "N1");
  Put(Me, "S3");
  Friend->Controlled->Motion->Disable();
  Friend->Controlled->Self()->SetPosition(He->Self()->Position() + Vec3{1.5f, 0, -0.5f});
  Put(Rival, "N3");
  Me->ClearCombatTarget();
  ShootPast(Foe);
  RunFor(1);
  EXPECT_TRUE(Me->AttackAllowed && Me->CombatTarget == Rival);
}

TEST_F(MatchHud, ShotFromTwoSidesInTurnHeIsShownOneOfThem) {
  HideFlanked();
  Move("N3", {14, 0, -8}, -90);
  Put(Rival, "N3");
  HoldFire();
  for (int i = 0; i < 10; ++i) {
    ShootPast(i % 2 ? Rival : Foe);
    RunFor(0.1f);
    EXPECT_LT(In("*Flanked/From")->Up().x, -0.9f);
  }
}

TEST_F(MatchHud, WhoIsHitOnTheLastStepsToHisCoverIsShownFromWhere) {
  Open();
  Health->DamageInShelter = true;
  Move("N0", {-14, 0, -8}, 90);
  Put(Foe, "N0");
  HoldFire();
  Put(Me, "S3");
  Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S1")));
  RunFor(0.3f);
  const float before = Health->Health();
  Wait([&] { return ShootPast(Foe), Health->Health() < before; });
  EXPECT_TRUE(Me->IsMoving());
  Frame::Run();
  EXPECT_TRUE(In("*Flanked/From")->Active());
}

TEST_F(MatchHud, SaferCoverTakesNoTapThatWasMeantForAStepAside) {
  Open();
  Me->EnablePlayerCombatSideMovement = true;
  Move("N0", {-14, 0, -8}, 90);
  Put(Me, "S1");
  Put(Foe, "N0");
  Put(Rival, "N1");
  for (std::string_view other : {"N2", "N3"}) Point(other)->SetEnabled(false);
  HoldFire();
  Me->AssignCombatTarget(Rival.Get());
  Wait([&] { return Tappable("*Right"); });
  const Vec2 place = Ui::CenterOf(In("*Right")).Pixel;
  RunFor(1);
  EXPECT_FALSE(In("*Closer")->Active() || In("*WayOut")->Active());
  Move("S2", {0, 0, -9}, -90);
  Foe->AssignCombatTarget(Me.Get());  // from beside his wall
  Wait([&] { return In("*Cover")->Active(); });
  engine::Input::Press(1, place);
  RunFor(0.1f);
  engine::Input::Release(1);
  RunFor(0.4f);
  EXPECT_FALSE(Me->IsMoving());
}

TEST_F(MatchHud, WithAGrenadeInHandNoMarkerTakesTheTouchThatThrowsIt) {
  OpenWithFoeToChoose();
  He->EquipController->SelectWeapon(2);
  Wait([&] { return He->WeaponController->Context.IsThrowType(); });
  RunFor(0.5f);
  EXPECT_FALSE(In("*PVP Target Marker")->Active());
  He->EquipController->SelectWeapon(0);
  Wait([&] { return IsFoeMarked(); });
}

TEST_F(MatchHud, AFingerOnAMarkerAimsAtWhomItShowsThereAndATapChoosesHim) {
  struct Case {
    bool Taps, HasDucked = false;
  };
  for (const auto& [taps, hasDucked] : {Case{false}, {true}, {false, true}}) {
    const Vec2 marker = SeeFoeToChoose();
    if (hasDucked) {
      Manager->UseVisibilityRaycasts = false;  // the match knows that he will look out
      auto* wall = Object::Create("Wall")->Add<engine::BoxCollider>();
      wall->Size = {3, 3.1f, 0.2f};
      wall->Self()->SetPosition(Foe->Controlled->Self()->Position() - Vec3::Forward * 0.5f);
      ASSERT_FALSE(Player->TargetSelector()->CanBeHit(Foe->SelfTarget()));
    }
    RunFor(0.1f);
    engine::Input::Press(1, marker);
    if (!taps) RunFor(0.5f);
    else Frame::Run();
    EXPECT_TRUE(He->Input->LookOut());
    EXPECT_EQ(He->Get<PlayerHumanoid>()->TargetSelector()->SelectedTarget, Foe->SelfTarget());
    engine::Input::Release(1);
    Frame::Run();
    EXPECT_EQ(Me->HasUISelectedTarget, taps);
  }
}

TEST_F(MatchHud, AMarkerIsNotDrawnOverWhomItWouldHide) {
  SeeFoeToChoose();
  EXPECT_EQ(In("*PVP Target Marker")->Get<CanvasGroup>()->Alpha, 0);
}

TEST_F(MatchHud, TheMarkersOfSeveralAtThePicturesEdgeCoverNeitherEachOtherNorHisSlots) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  Put(Me, "S0");
  HoldFire();
  const std::array<Vec3, 3> aside{Vec3{-30, -8, -4}, {-30, 3, -4}, {-30, 3.3f, -4}};
  for (const auto& places : {aside, {Vec3{-6, 0, -20}, {-6.5f, 0, -24}, {-6, 0, -22}}}) {
    const size_t others = In("Targets")->Children().size();
    const std::vector<Ref<PVPPlayerController>> marked{Foe, Rival, Friend};
    for (size_t i = 0; i < 3; ++i) marked[i]->Controlled->Self()->SetPosition(places[i]);
    EnemyMarkers markers{*Orders};
    markers.Show(marked);
    markers.Place(Orders->RoomForSigns());
    std::vector<float> heights;
    for (size_t i = others; i < others + 3; ++i)
      heights.push_back(In("Targets")->Children()[i]->Get<engine::RectTransform>()->ScreenRect().y);
    std::ranges::sort(heights);
    EXPECT_GE(heights[0], Orders->RoomForSigns().Area.y);
    for (size_t i = 1; i < 3; ++i) EXPECT_GT(heights[i] - heights[i - 1], 76);
    markers.Remove();
  }
}

TEST_F(MatchHud, ATapOnAMarkerCountsThoughTheOneBesideItGoesMeanwhile) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  Me->AllowAutoAttackOutsideCurrentAngles = false;
  Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
  Move("N3", {-16, 0, -8}, 0);
  Move("N1", {-18, 0, -8.3f}, 0);
  Put(Foe, "N3");
  Put(Rival, "N1");
  Put(Me, "S0");
  auto markers = [] { return In("Targets")->GetAllInChildren<engine::Button>(); };
  Wait([&] { return markers().size() == 2; });
  RunFor(1);
  engine::Input::Press(1, Ui::CenterOf(markers()[1]->Self()).Pixel);
  Frame::Run();
  Kill(Foe);
  RunFor(0.7f);
  engine::Input::Release(1);
  RunFor(0.1f);
  EXPECT_EQ(Me->CombatTarget, Rival);
}

TEST_F(MatchHud, AMarkerThatIsNotDrawnTakesNoTouch) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  Put(Me, "S0");
  HoldFire();
  Manager->AttackDistance = 1;                          // he can't turn to him
  Foe->Controlled->Self()->SetPosition({-8.1f, 0, 4});  // at the picture's edge, beside his marker
  ASSERT_TRUE(Me->Placement->ShowsOrDucks(*Foe));
  EnemyMarkers markers{*Orders};
  markers.Show({Foe});
  markers.Place(Orders->RoomForSigns());
  EXPECT_FALSE(In("Targets")->Children().back()->Get<CanvasGroup>()->BlocksTouches);
  markers.Remove();
}

TEST_F(MatchHud, AMarkerThatFadesSaysWhatItSaid) {
  OpenWithFoeToChoose();
  Wait([&] { return IsFoeMarked(); });
  ASSERT_TRUE(In("*PVP Target Marker/Turn")->ActiveSelf());
  Kill(Foe);
  RunFor(0.1f);
  EXPECT_TRUE(In("*PVP Target Marker/Turn")->ActiveSelf());
}

TEST_F(MatchHud, WhoDrawsAGrenadeAimsItThroughAMarkerAndChoosesNobody) {
  for (const bool changesGuns : {false, true}) {
    SCOPED_TRACE(changesGuns);
    const Vec2 marker = SeeFoeToChoose();
    Saved->SetItemCount("Weapon_Grenade_FR1", 1, true);
    if (changesGuns) He->EquipController->SelectWeaponSoon(3), RunFor(0.05f);
    He->EquipController->SelectWeaponSoon(2);  // as a tap on a slot does
    Frame::Run();
    engine::Input::Press(1, marker);
    Frame::Run();
    engine::Input::Release(1);
    Frame::Run();
    EXPECT_FALSE(Me->HasUISelectedTarget);
    Wait([&] { return He->WeaponController->Context.IsThrowingAction(); });
  }
}

TEST_F(MatchHud, AFingerThatRestsOnTheMarkerOfOneOutsideThePictureTurnsHimThere) {
  OpenWithFoeToChoose();
  Wait([&] { return IsFoeMarked(); });
  EXPECT_FALSE(PlayerPlacement::IsInPicture(*Foe));
  engine::Input::Press(1, Ui::CenterOf(In("*PVP Target Marker")).Pixel);
  Frame::Run();
  Me->AllowAutoAttackOutsideCurrentAngles = true;  // else he would have turned by himself
  Wait([&] { return PlayerPlacement::IsInPicture(*Foe); });
  EXPECT_TRUE(He->Input->LookOut());
  EXPECT_EQ(He->Get<PlayerHumanoid>()->TargetSelector()->SelectedTarget, Foe->SelfTarget());
}

TEST_F(MatchHud, AFingerThatComesWhereAMarkerHasJustGoneTurnsHimThere) {
  OpenWithFoeToChoose();
  Wait([&] { return IsFoeMarked(); });
  const Vec2 marker = Ui::CenterOf(In("*PVP Target Marker")).Pixel;
  const float distance = std::exchange(Manager->AttackDistance, 1.f);
  Wait([&] { return !IsFoeMarked(); });
  Manager->AttackDistance = distance;
  engine::Input::Press(1, marker);
  Frame::Run();
  Me->AllowAutoAttackOutsideCurrentAngles = true;
  Wait([&] { return PlayerPlacement::IsInPicture(*Foe); });
  EXPECT_EQ(Player->TargetSelector()->SelectedTarget, Foe->SelfTarget());
}

TEST_F(MatchHud, AFingerThatFiresWhereTheMarkerOfOneToWhomHeCannotTurnHasJustGoneAimsAtWhoIsAhead) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  Me->AllowAutoAttackOutsideCurrentAngles = false;
  Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
  Move("N3", {-16, 0, -8}, 0);
  Put(Foe, "N3");
  Object* wall = Object::Create("Wall");
  wall->SetPosition({0, 2, 4});
  wall->Add<engine::BoxCollider>()->Size = {14, 8, 0.2f};
  Put(Rival, "N0");
  Put(Me, "S0");
  WaitFor(State::ChooseTarget);
  Wait([&] { return IsFoeMarked() && In("*PVP Target Marker/Flank")->Active(); });
  const Vec2 marker = Ui::CenterOf(In("*PVP Target Marker")).Pixel;
  Object::Destroy(wall);
  Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Rival; });
  Frame::Run();
  engine::Input::Press(1, marker);
  RunFor(0.4f);
  EXPECT_EQ(Player->TargetSelector()->SelectedTarget, Rival->SelfTarget());
  engine::Input::Release(1);
  Frame::Run();
}

TEST_F(MatchHud, AShortBurstAtOneWhoComesIntoViewWhereAMarkerHasJustGoneSendsHimNowhere) {
  Open("", R"({ "name": "Hud", "template": "hud/game-canvas" })");
  Me->AllowAutoAttackOutsideCurrentAngles = false;
  Foe->BotDecisionsEnabled = Rival->BotDecisionsEnabled = false;
  Move("N3", {-16, 0, -8}, 0);
  Move("N0", {-6.8f, 0, 1}, 180);
  Put(Foe, "N3");
  Object* wall = Object::Create("Wall");
  wall->SetPosition({0, 2, -3});
  wall->Add<engine::BoxCollider>()->Size = {16, 8, 0.2f};
  Put(Rival, "N0");
  Put(Me, "S0");
  WaitFor(State::ChooseTarget);
  Wait([&] { return IsFoeMarked(); });
  RunFor(0.5f);
  Object::Destroy(wall);
  Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Rival; });
  const uint32_t stood = Me->CurrentWaypoint.Id();
  const Vec3 heart = engine::Camera::Main()->WorldToScreen(Rival->AimPosition());
  const Vec2 finger{heart.x, heart.y - 27};
  ASSERT_TRUE(In("*PVP Target Marker")->Get<RectTransform>()->ContainsScreenPoint(finger));
  engine::Input::Press(1, finger);
  RunFor(0.1f);
  ASSERT_TRUE(Player->TargetSelector()->IsMeant() && Player->TargetSelector()->SelectedTarget == Rival->SelfTarget());
  engine::Input::Release(1);
  RunFor(0.5f);
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
  EXPECT_EQ(Me->CombatTarget, Rival);
}

TEST_F(MatchHud, AShortBurstAtOneWhoCanJustBeFoughtSendsHimNowhere) {
  const Vec2 marker = SeeFoeToChoose();
  Me->LeftShelterAttackAngles = Me->RightShelterAttackAngles = {60, 60};
  Wait([&] { return Me->AttackAllowed; });
  RunFor(0.1f);
  const uint32_t stood = Me->CurrentWaypoint.Id();
  engine::Input::Press(1, marker);
  RunFor(0.1f);
  engine::Input::Release(1);
  RunFor(0.5f);
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);
}

TEST_F(MatchHud, WhatATapOnAMarkerDoesFitsItsPlace) {
  for (const bool turns : {true, false}) {
    OpenWithFoeToChoose(turns ? std::nullopt : std::optional(Vec3{-16, 0, -8}));
    Wait([&] { return IsFoeMarked(); });
    ASSERT_EQ(In("*PVP Target Marker/Turn")->Active(), turns);
    for (const std::string& fault : Inspection::Faults()) EXPECT_EQ(fault.find("Marker"), fault.npos) << fault;
  }
}

TEST_F(MatchHud, ATapOnTheMarkerOfOneBehindHimChangesNoWeapon) {
  OpenWithFoeToChoose(Vec3{-6, 0, -20});
  Wait([&] { return IsFoeMarked(); });
  TapOn("*PVP Target Marker");
  EXPECT_EQ(Me->CombatTarget, Foe);
  EXPECT_FALSE(He->EquipController->SwapAction()) << "it lay on his slots";
}

TEST_F(MatchHud, AThumbThatStaysLongOnTheMarkerOfOneToWhomHeCannotTurnStillChoosesHim) {
  OpenWithFoeToChoose(Vec3{-16, 0, -8});
  Wait([&] { return IsFoeMarked(); });
  engine::Input::Press(1, Ui::CenterOf(In("*PVP Target Marker")).Pixel);
  RunFor(0.3f);
  engine::Input::Release(1);
  RunFor(1);
  EXPECT_EQ(Me->CombatTarget, Foe);
}

TEST_F(MatchHud, TheMarkerOfOneToWhomHeCannotTurnStaysWhileTheMatchLooksForAWay) {
  OpenWithFoeToChoose(Vec3{-16, 0, -8});
  Me->AllowAutoAttackOutsideCurrentAngles = true;
  RunFor(1);
  for (int i = 0; i < 120; ++i) {
    Frame::Run();
    ASSERT_TRUE(In("*PVP Target Marker")->Get<CanvasGroup>()->Interactable) << i;
  }
}

TEST_F(MatchHud, OnceHeTurnsToHisGoalAsHeArrivesNobodyBehindAWallTurnsHimAway) {
  Open();
  Foe->BotDecisionsEnabled = false;
  Kill(Rival);
  Manager->Targets = {Scenes::FindObject("/Middle")};
  Scenes::FindObject("/Middle")->SetPosition({-20, 0, 12});
  Move("N0", {14, 0, 4}, 180);
  Put(Foe, "N0");
  Put(Me, "S0");
  auto* wall = Object::Create("Wall")->Add<engine::BoxCollider>();
  wall->Center = {0, 2, 1};
  wall->Size = {60, 4, 0.3f};
  RunFor(0.2f);
  Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S3")));
  Wait([&] { return Me->IsStationaryInCover(); });
  EXPECT_LT(Me->CurrentWaypoint->Self()->Forward().x, -0.5f);
}

TEST_F(MatchHud, OnlyAWholeTapThroughHisMarkerChoosesHim) {
  enum Instead { Nothing, WithinAFrame, OnThePlates, AnotherFingerIsLifted };
  for (const Instead instead : {Nothing, WithinAFrame, OnThePlates, AnotherFingerIsLifted}) {
    SCOPED_TRACE(instead);
    const Vec2 marker = SeeFoeToChoose();
    if (instead == OnThePlates) In("*Plates")->SetPosition({marker.x, marker.y, 0}), Frame::Run();
    if (instead == AnotherFingerIsLifted) engine::Input::Press(2, marker + Vec2{100, 200});
    engine::Input::Press(1, marker);
    if (instead != WithinAFrame) Frame::Run();
    engine::Input::Release(instead == AnotherFingerIsLifted ? 2 : 1);
    Frame::Run();
    EXPECT_EQ(Me->HasUISelectedTarget, instead == Nothing || instead == WithinAFrame);
    engine::Input::ReleaseAll();
    Frame::Run();
  }
}

TEST_F(MatchHud, EnemiesToTheSideCanBeChosen) {
  OpenWithFoeToChoose();
  RunFor(0.6f);
  Object* marker = In("*PVP Target Marker");
  Object* arrow = marker->Find("Offscreen Direction");
  Object* eye = Object::Create("Eye");
  eye->SetPosition(MainCameraSM::Instance->RenderCamera()->Self()->Position());
  eye->LookAt(Foe->AimPosition());
  Orders->PlayerCamera = eye->Add<Camera>();
  Frame::Run();
  EXPECT_LT((marker->Position() - Vec3{270, 600, 0}).Length(), 2);
  EXPECT_FALSE(arrow->Active());

  eye->SetRotation(eye->Rotation() * Quat::Euler(0, 170, 0));  // now he is behind, a little to the left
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
  EXPECT_NEAR(marker->Get<CanvasGroup>()->Alpha, 0.5f, 0.1f);
  RunFor(0.3f);
  EXPECT_FALSE(marker->Active());
}

// --- what it tells ---
TEST_F(MatchHud, TheScoresAreThereWhileHeWaits) {
  Open();
  Manager->Deaths->GetOrCreateMatchStats(Friend.Get())->Kills = 2;
  Foe->Self()->Name = "<b>Foe</b>";
  RunFor(0.2f);
  EXPECT_FALSE(In("*Panel")->Active());
  Health->DamageOutOfShelter = true;
  Kill(Me, Blow(9999, DamageTypes::RifleLight));
  GameEvents::RaiseWeaponHitWithDamage(Foe->Controlled->EquipController->SelectedWeapon(), "", DamageData());
  RunFor(0.1f);
  EXPECT_TRUE(In("*Panel")->Active());
  EXPECT_EQ(TextOf("*Panel/Timer"), "RESPAWN IN 3");
  EXPECT_EQ(TextOf("*Panel/Killer"), "KILLED BY <b>Foe</b>");
  std::string rows;
  for (Object* row : In("*Panel/Rows")->Children()) {
    rows += format("{} {} {}, ", row->Find("Name")->Get<Text>()->Value, row->Find("Kills")->Get<Text>()->Value,
                   row->Find("Deaths")->Get<Text>()->Value);
    EXPECT_FALSE(row->Find("Name")->Get<Text>()->Rich);
  }
  EXPECT_EQ(rows, "Friend 2 0, Player 0 1, <b>Foe</b> 1 0, Rival 0 0, ");
  Wait([&] { return Health->IsAlive(); });
  RunFor(0.1f);
  EXPECT_FALSE(In("*Panel")->Active());
}

TEST_F(MatchHud, HeSeesHowTheMatchEndedAndInAFreeForAllHisPlace) {
  Open(
      R"("Mode": "Deathmatch", "SpawnPoints": ["/Alpha/0", "/Alpha/1", "/Bravo/0", "/Bravo/1"])",
      R"({ "name": "End", "components": [ { "type": "Canvas" } ], "objects": [ { "name": "Board", "template": "match/board" } ] })");
  EXPECT_EQ(TextOf("*Standing"), "PLACE 1 OF 4");  // as everybody is
  Manager->Deaths->GetOrCreateMatchStats(Foe.Get())->Kills = 2;
  Kill(Rival);
  RunFor(0.1f);
  EXPECT_EQ(TextOf("*Standing"), "PLACE 2 OF 4");  // and so is Friend
  const Object* board = Scenes::FindObject("/End/Board/Panel");
  EXPECT_FALSE(board->Active());
  Manager->WinLevel();
  RunFor(0.1f);
  EXPECT_TRUE(board->Active());
  EXPECT_EQ(board->Find("Rows")->Children().size(), 4u);
}

TEST_F(MatchHud, TheBetterStandAboveInTheirTeam) {
  Open();
  struct Score {
    int Kills, Deaths;
  };
  struct Case {
    Score Foe, Rival;
    int Above;  // below 0: the foe is
  };
  for (const Case& each : {Case{{1, 0}, {2, 5}, 1}, {{2, 1}, {2, 3}, -1}, {{2, 1}, {2, 1}, -1}}) {
    for (auto [fighter, score] : {std::pair(Foe, each.Foe), {Rival, each.Rival}}) {
      Manager->Deaths->GetOrCreateMatchStats(fighter.Get())->Kills = score.Kills;
      Manager->Deaths->GetOrCreateMatchStats(fighter.Get())->Deaths = score.Deaths;
    }
    EXPECT_GT(PVPMatchStatsUI::ComparePlayers(Foe.Get(), Rival.Get(), 0) * each.Above, 0);
    EXPECT_LT(PVPMatchStatsUI::ComparePlayers(Me.Get(), Foe.Get(), 0), 0);
    EXPECT_GT(PVPMatchStatsUI::ComparePlayers(Me.Get(), Foe.Get(), 1), 0);
  }
}

TEST_F(MatchHud, TheFeedNamesKillerAndVictim) {
  Open();
  auto& feed = *In("*Feed")->Get<PVPKillLogUI>();
  feed.MaximumEntries = 4;
  feed.FadeOutDuration = 0.6f;
  const double life = double(feed.FadeInDuration + feed.DisplayDuration + feed.FadeOutDuration);
  auto lines = [] {
    std::string all;
    for (Object* line : In("*Feed")->Children()) all += (all.empty() ? "" : "|") + line->Get<Text>()->Value;
    return all;
  };
  LogKill("Old", "News", false, life + 0.1);
  LogKill("Ash", "Elm");
  LogKill("Ash", "Fir", true);
  LogKill("", "Oak");
  LogKill("", "Yew", true);
  for (int i = 0; i < 25; ++i) {
    Frame::Run();
    for (size_t line = 1; line < In("*Feed")->Children().size(); ++line)
      EXPECT_GT(In("*Feed")->Child(line - 1)->Position().y - In("*Feed")->Child(line)->Position().y, feed.FontSize / 2);
  }
  EXPECT_EQ(lines(), "Ash  >  Elm|Ash  [HS]  Fir|Oak died|Yew died  [HS]");
  float above = INFINITY;
  for (Object* line : In("*Feed")->Children()) {
    EXPECT_EQ(line->Get<CanvasGroup>()->Alpha, 1);
    EXPECT_LT(line->Position().y, above);  // the newest stands at the bottom
    above = line->Position().y;
  }

  LogKill("Elm", "Ash");  // one too many
  RunFor(0.3f);
  EXPECT_NEAR(In("*Feed")->Child(0)->Get<CanvasGroup>()->Alpha, 0.5f, 0.1f);
  RunFor(0.4f);
  EXPECT_EQ(lines(), "Ash  [HS]  Fir|Oak died|Yew died  [HS]|Elm  >  Ash");
  RunFor(float(life));
  EXPECT_EQ(lines(), "");
}

TEST_F(MatchHud, NoKillIsSeenCutInHalf) {
  Open();
  const float end = In("*News")->Get<RectTransform>()->Height(),
              quarter = In("*Feed")->Get<PVPKillLogUI>()->FontSize / 4;
  for (const char* victim : {"Elm", "Fir", "Oak"}) {
    LogKill("Ash", victim);
    for (int i = 0; i < 30; ++i) {
      Frame::Run();
      for (Object* line : In("*Feed")->Children()) {
        const float middle = -line->Get<RectTransform>()->AnchoredPosition().y;
        const bool isCut = middle < quarter || middle > end - quarter;
        EXPECT_LT(isCut ? line->Get<CanvasGroup>()->Alpha : 0, 0.25f) << victim;
      }
    }
  }
}

TEST_F(MatchHud, TheFeedTellsFriendFromFoe) {
  Open();
  Foe->Self()->Name = "<b>Foe</b>";
  Kill(Friend);
  Kill(Foe);
  RunFor(0.3f);
  ASSERT_EQ(In("*Feed")->Children().size(), 2u);
  Text &friendly = *In("*Feed")->Child(0)->Get<Text>(), &hostile = *In("*Feed")->Child(1)->Get<Text>();
  EXPECT_NE(friendly.Value.substr(0, 15), hostile.Value.substr(0, 15));  // <color=#RRGGBB>
  const float shown = hostile.PreferredWidth();
  hostile.Rich = false;
  hostile.SetText("<b>Foe</b> died");
  EXPECT_EQ(shown, hostile.PreferredWidth());  // his name shows as he typed it
}

TEST_F(MatchHud, NoTagInTheNameOfSomebodyWhoHasLeftWorks) {
  Open();
  LogKill("", "<b>Elm</b>");
  RunFor(0.3f);
  Text& line = *In("*Feed")->Child(0)->Get<Text>();
  const float shown = line.PreferredWidth();
  line.Rich = false;
  line.SetText("<b>Elm</b> died");
  EXPECT_EQ(shown, line.PreferredWidth());
}

TEST_F(MatchHud, TheTeamsAreCounted) {
  Open(R"("Teams": [ { "ParticipantCount": 2, "SpawnPoints": ["/Alpha/0", "/Alpha/1"] }, { "ParticipantCount": 0 },
                     { "ParticipantCount": 2, "SpawnPoints": ["/Bravo/0", "/Bravo/1"] } ],
          "Participants": [
            { "Controller": "/Player", "PreferredTeamIndex": 0 }, { "Controller": "/Friend", "PreferredTeamIndex": 0 },
            { "Controller": "/Foe", "PreferredTeamIndex": 2 }, { "Controller": "/Rival", "PreferredTeamIndex": 2 } ])");
  RunFor(0.3f);
  EXPECT_EQ(TextOf("*Teams/Count"), "2 vs 2");
  Kill(Foe);
  RunFor(0.3f);
  EXPECT_EQ(TextOf("*Teams/Count"), "2 vs 1");
  Manager->Mode = PVPmanager::MatchMode::Deathmatch;
  RunFor(0.3f);
  EXPECT_FALSE(In("*Teams/Count")->Active());
}

TEST_F(MatchHud, TheFlagsBarGrowsFromItsTeamsSideAndAMarkerLeadsToIt) {
  Open(R"("FlagCaptureZone": "/Flag")", FlagAt("[-2, 0, 7]"));
  Put(Foe, "N1");
  Wait([&] {
    PVPmanager::FlagCaptureState state;
    return Manager->TryGetFlagCaptureState(state) && state.Progress > 0.3f;
  });
  Object* eye = Object::Create("Eye");
  eye->SetRotation(Quat::Euler(0, 90, 0));
  Orders->PlayerCamera = eye->Add<Camera>();  // the flag is far to its left
  Frame::Run();
  EXPECT_LT(In("*FlagMarker")->Position().x, 110);
  EXPECT_TRUE(In("*FlagMarker/Arrow")->Active());
  const RectTransform& fill = *In("*Flag/Track/Fill")->Get<RectTransform>();
  EXPECT_EQ(TextOf("*Flag/Owner"), "ENEMY FLAG");
  EXPECT_NEAR(fill.AnchorMin().x, 0.7f, 0.03f);
  EXPECT_EQ(fill.AnchorMax().x, 1);
  float least = 1, most = 0;
  for (int i = 0; i < 60; ++i) {
    Frame::Run();
    const float alpha = In("*Flag/Track/Fill")->Get<Image>()->Color.a;
    least = std::min(least, alpha);
    most = std::max(most, alpha);
  }
  EXPECT_NEAR(least, 0.35f, 0.02f);  // the enemy's pulses
  EXPECT_NEAR(most, 1, 0.02f);
  Put(Foe, "N3");
  Frame::Run(2);
  EXPECT_EQ(TextOf("*Flag/Owner"), "");
  EXPECT_TRUE(In("*FlagMarker")->Active());
  Manager->LoseLevel();
  Frame::Run();
  EXPECT_FALSE(In("*FlagMarker")->Active()) << "he is shown the flag itself";
  Manager->Mode = PVPmanager::MatchMode::Deathmatch;
  Frame::Run();
  EXPECT_EQ(In("*Flag")->Get<CanvasGroup>()->Alpha, 0);
}

TEST_F(MatchHud, TheFlagsMarkerHidesNobodyWhomHeSees) {
  Open(R"("FlagCaptureZone": "/Flag")", FlagAt("[0, 0, 0]") + R"(, { "name": "Hud", "template": "hud/game-canvas" })");
  HideWhileFoeStandsAside();
  Wait([&] { return Me->AttackAllowed && Me->CombatTarget == Rival; });
  const engine::Image* sign = In("*FlagMarker")->GetInChildren<engine::Image>();
  EXPECT_EQ(sign->Color.a, 1);
  Scenes::FindObject("/Flag")->SetPosition(Rival->AimPosition() - Vec3::Up * 4);
  Frame::Run();
  EXPECT_LT(sign->Color.a, 0.5f);
}

TEST_F(MatchHud, AClockTellsHowLongAMatchLasts) {
  Open("", R"({ "name": "End", "components": [ { "type": "SimpleTimer", "TriggerValue": 90 } ] },
              { "name": "Clock", "components": [ { "type": "PVPMatchClockUI", "End": "/End", "Label": "Left" } ],
                "objects": [ { "name": "Left", "components": [ { "type": "Text" } ] } ] })");
  for (const auto& [after, shown] : {std::pair(5.f, "1:25"), {24.5f, "1:06"}, {95.f, "0:00"}}) {
    At<SimpleTimer>("/End")->Timer = after;
    Frame::Run();
    EXPECT_EQ(At<Text>("/Clock/Left")->Value, shown);
  }
}

TEST_F(MatchHud, NamesFloatOverTheOthers) {
  Open();
  Foe->Self()->Name = "<b>Foe</b>";
  RunFor(0.1f);
  auto plate = [](Ref<PVPPlayerController> fighter) {
    Object* name = fighter->Self()->FindDeep("Name");
    if (!name) throw std::runtime_error("no plate over " + fighter->Self()->Name);
    return name->Get<Text>();
  };
  EXPECT_EQ(plate(Foe)->Value, "<b>Foe</b>");
  EXPECT_FALSE(plate(Foe)->Rich);
  EXPECT_TRUE(plate(Foe)->Self()->Active());
  EXPECT_GT(plate(Foe)->Self()->Position().y, 1.8f);

  const float x = Camera::Main()->Self()->Position().x;
  Friend->Controlled->Self()->SetPosition({x + 1.35f, 0, -8});
  Foe->Controlled->Self()->SetPosition({x, 0, 4});
  Rival->Controlled->Self()->SetPosition({x, 0, 7});  // right behind him
  RunFor(0.2f);
  EXPECT_EQ(plate(Foe)->Color.a, 1);
  EXPECT_EQ(plate(Rival)->Color.a, 0);
  Kill(Foe);
  RunFor(0.2f);
  EXPECT_FALSE(plate(Foe)->Self()->Active());
  EXPECT_EQ(plate(Rival)->Color.a, 1);
  EXPECT_TRUE(plate(Friend)->Self()->Active());

  // All signs over a friend give way to an enemy behind the lowest of them.
  const Object* eye = Camera::Main()->Self();
  const Object* signs = Friend->Controlled->Self()->GetInChildren<HumanoidBodyCanvas>(true)->Self();
  const Vec3 toBar = signs->Position() - eye->Position();
  const Vec3 height = Rival->Controlled->Body->Head->Position() - Rival->Controlled->Self()->Position();
  EXPECT_EQ(signs->LocalScale(), Vec3::One);
  for (int i = 0; i < 15; ++i) {
    Rival->Controlled->Self()->SetPosition(eye->Position() + toBar * 2 - height);
    Frame::Run();
  }
  EXPECT_EQ(signs->LocalScale(), Vec3::Zero);
  Rival->Controlled->Self()->SetPosition({x, 0, 7});
  RunFor(0.5f);
  EXPECT_EQ(signs->LocalScale(), Vec3::One);

  Friend->Controlled->Self()->SetPosition((eye->Position() + eye->Forward() * 2).Flat());
  RunFor(0.5f);
  EXPECT_EQ(plate(Friend)->Self()->WorldScale(), Vec3::Zero);  // else it would cover the picture
  EXPECT_NE(plate(Rival)->Self()->WorldScale(), Vec3::Zero);

  Manager->WinLevel();
  RunFor(0.1f);
  EXPECT_FALSE(plate(Rival)->Self()->Active());  // else they would shine through the result
}

TEST_F(MatchHud, NamesStayInThePictureWithTheirOwners) {
  Open();
  const Camera& camera = *Camera::Main();
  const float width = float(Screen::Width());
  Text* name = Foe->Self()->FindDeep("Name")->Get<Text>();
  auto stand = [&](float x) {  // in widths of the picture, from its left side
    const ViewRay ray = camera.ScreenToRay({x * width, float(Screen::Height()) / 2});
    Foe->Controlled->Self()->SetPosition((ray.Origin + ray.Direction * 12).Flat());
    RunFor(0.5f);
  };
  for (float x : {0.03f, 0.5f, 0.97f}) {
    stand(x);
    const float half = name->PreferredWidth() / 2;
    EXPECT_EQ(name->Color.a, 1) << x;
    for (float end : {-half, half}) {
      const float there = camera.WorldToScreen(name->Self()->ToWorld({end, 0, 0})).x;
      EXPECT_TRUE(there > 0 && there < width) << x << ": " << there;
    }
  }
  stand(1.1f);
  EXPECT_EQ(name->Color.a, 0);
}

TEST_F(MatchHud, ATapOnTheWordBelowTheSignOfAShooterTurnsHimToo) {
  const uint32_t stood = FaceRivalWhileFoeStandsAside();
  ShootPast(Foe);
  RunFor(0.5f);
  const Vec2 word = Ui::CenterOf(In("*Flanked/Turn")->GetInChildren<Text>()->Self()).Pixel;
  engine::Input::Press(1, word);
  Frame::Run();
  engine::Input::Release(1);
  RunFor(0.5f);
  EXPECT_NE(Me->CurrentWaypoint.Id(), stood);
}

TEST_F(MatchHud, NoWordPromisesATurnThatATapDoesNotBring) {
  for (const bool isThreatened : {true, false}) {
    SCOPED_TRACE(isThreatened);
    const uint32_t stood = FaceRivalWhileFoeStandsAside();
    Me->AllowAutoAttackOutsideCurrentAngles = isThreatened;
    Object* frag = Scenes::FindObject("/Frag");
    frag->SetPosition(He->Self()->Position() + Vec3{0, 0, 1});
    frag->SetActive(isThreatened);
    RunFor(0.5f);
    ShootPast(Foe);
    RunFor(0.5f);
    ASSERT_TRUE(In("*Flanked/From")->Active());
    const bool says = In("*Flanked/Turn")->Active();
    TapOn("*Flanked/From");
    RunFor(0.5f);
    EXPECT_EQ(says, Me->CurrentWaypoint.Id() != stood);
  }
}

TEST_F(MatchHud, WhatCountsAsATapBreaksOffNoReload) {
  for (const float lasts : {0.1f, 0.18f}) {
    SCOPED_TRACE(lasts);
    FaceRivalWhileFoeStandsAside();
    IWeaponReloadable& gun = *He->WeaponController->Context.Reloadable;
    gun.SetBullets(gun.BulletMax() / 2);
    ShootPast(Foe);
    RunFor(0.5f);
    He->Reload();
    RunFor(0.2f);
    engine::Input::Press(1, Ui::CenterOf(In("*Flanked/From")).Pixel);
    RunFor(lasts);
    engine::Input::Release(1);
    Frame::Run();
    EXPECT_TRUE(He->WeaponController->IsReloading());
  }
}

TEST_F(MatchHud, AnOrderToTheSideIsNotUndoneByAnEarlierTapWhereMoveHadJustGone) {
  for (const bool tapsBefore : {false, true}) {
    SCOPED_TRACE(tapsBefore);
    Open(R"("LimitMovementToObjectiveSpawnDistance": false)");
    Me->EnablePlayerAdvanceSideMovement = true;
    Move("S0", {-2, 0, -2}, 0);
    Move("S3", {-6, 0, -4}, 45);
    for (std::string_view other : {"N0", "N1", "N2", "N3"}) Point(other)->SetEnabled(false);
    Put(Friend, "S2");
    BeSentOn();
    Wait([&] { return Tappable("*Left"); });
    RunFor(0.5f);
    auto letFriendRunTo = [&](std::string_view point) {
      ASSERT_TRUE(Manager->Places->TryReservePoint(Friend.Get(), Point(point)->Waypoint->Id()));
    };
    letFriendRunTo("S0");
    Wait([&] { return !In("*Advance")->Active(); });
    RunFor(0.1f);
    if (tapsBefore) TapOn("*Advance");
    Friend->CurrentNavigation.PointPose.Position = {-6, 0, -5};  // past where the arrow leads
    TapOn("*Left");
    RunFor(0.2f);
    ASSERT_EQ(NameOf(Me->CurrentNavigation), "S1");
    letFriendRunTo("S2");
    RunFor(0.2f);
    Friend->CurrentNavigation.PointPose.Position = Point("S2")->Self()->Position();
    RunFor(0.5f);
    EXPECT_EQ(NameOf(Me->CurrentNavigation), "S3");
  }
}

TEST_F(MatchHud, AnEarlyTapThatEndsAsHeStandsCountsToo) {
  for (const bool endsBefore : {true, false}) {
    SCOPED_TRACE(endsBefore);
    Open();
    LeaveOnlyTheWayOn();
    Put(Me, "S1");
    Me->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("S3")));
    for (const Ref<PVPWaypointSettings>& point : Manager->NavigationPoints) point->SetEnabled(point == Point("S3"));
    Wait([&] { return Distance(He->Self()->Position(), Point("S3")->Self()->Position()) < 1; });
    ASSERT_TRUE(Me->IsMoving() && !In("*Advance")->Active());
    engine::Input::Press(1, Ui::CenterOf(In("*Advance")).Pixel);
    if (endsBefore) Frame::Run();
    else Wait([&] { return Me->IsStationaryInCover(); });
    engine::Input::Release(1);
    Frame::Run();
    Wait([&] { return Me->IsStationaryInCover(); });
    for (const Ref<PVPWaypointSettings>& point : Manager->NavigationPoints) point->SetEnabled(true);
    RunFor(1);
    EXPECT_NE(NameOf(Me->CurrentNavigation), "S3");
  }
}
