/*
 * Plays short matches and checks what the HUD shows and which orders it passes on. A test opens
 * the scene, places or kills fighters, lets frames run until the HUD has followed, and then reads
 * its objects or taps them as a finger would. Orders tells the state that decides which buttons
 * are offered, while Manager, Me and Foe show what became of a tap. Much of the HUD fades or
 * follows late, so the waits and the short runs between steps are part of what is checked.
 */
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

  // The objects in more come last in a list, after a comma, so the default is a bare object: an
  // empty text would leave that comma dangling. Frag starts inactive, and a test that wants a
  // grenade puts it in place before switching it on.
  void Open(std::string_view set = "", std::string_view more = R"({ "name": "More" })") {
    MatchTest::Open(set, format(R"({{ "name": "MatchHud", "template": "match/hud/canvas",
                                      "set": {{ "Safe/Flag:PVPFlagCaptureUI": {{ "_manager": "/Level" }} }} }},
      {{ "name": "Frag", "active": false, "components": [ {{ "type": "PVPGrenadeTracker", "OwnerManager": "/Level" }} ] }}, {})",
                                more));
    Orders = At<PVPPlayerUI>("/MatchHud/Safe/Orders");
    Health->DamageInShelter = Health->DamageOutOfShelter = false;
  }
  // The place is a list written as text, such as "[-2, 0, 7]". The result goes to Open as more,
  // and the match finds the flag by "/Flag" in its own settings.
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
  // Press and release get a frame each, so that the UI meets them one after the other. Whatever is
  // on top at that pixel takes the touch, which needn't be the order named here.
  static void TapOn(std::string_view order) {
    engine::Input::Press(1, Ui::CenterOf(In(order)).Pixel);
    Frame::Run();
    engine::Input::Release(1);
    Frame::Run();
  }
  void WaitFor(State state) {
    Wait([&] { return Orders->CurrentState() == state; });
  }

  // Nobody is left to fight, and S0 leads to his goal.
  void BeSentOn() {
    // The goal and S0 are in place before the enemies fall, so that Move has somewhere to lead
    // once no target is left. The wait covers the time the HUD takes to offer it.
    Manager->Targets = {Scenes::FindObject("/Middle")};
    Move("S0", {-2, 0, -2}, 0);
    Kill(Foe);
    Kill(Rival);
    Put(Me, "S1");
    Wait([&] { return Tappable("*Move"); });
  }

  // Outside the picture, at N3, and he doesn't turn there by himself.
  void SeeFoeToChoose() {
    // Opens the match itself, as BeFlanked does, so a test doesn't call Open before it.
    Open();
    Me->AllowAutoAttackOutsideCurrentAngles = false;
    // Foe would otherwise leave N3. With Rival dead there is also just one enemy to mark, so the
    // marker's name finds the right one.
    Foe->BotDecisionsEnabled = false;
    Kill(Rival);
    Put(Foe, "N3");
    Put(Me, "S0");
    WaitFor(State::ChooseTarget);
  }
  static bool IsFoeMarked() {
    // A marker is still active while it fades, so being active isn't enough.
    const Object* marker = In("*PVP Target Marker");
    return marker->Active() && marker->Get<CanvasGroup>()->Alpha == 1;
  }

  // Foe fires at him from beside his wall, and there is no other cover.
  void BeFlanked() {
    Open();
    Move("N0", {-14, 0, -8}, 90);
    Put(Me, "S1");
    HoldFire();
    Put(Foe, "N0");
    // Every point but S1 is closed, and a test opens those that he may run to.
    for (const Ref<PVPWaypointSettings>& point : Manager->NavigationPoints) point->SetEnabled(point == Point("S1"));
    // Foe is given his target at once instead of having to find it.
    Foe->AssignCombatTarget(Me.Get());
    WaitFor(State::Cover);
  }

  Ref<PVPPlayerUI> Orders;
};

// --- orders ---
TEST_F(MatchHud, NobodyInSightMeansOnwards) {
  Open();
  BeSentOn();
  EXPECT_EQ(Orders->CurrentState(), State::Advance);
  EXPECT_FALSE(In("*Cover")->Active() || In("*Grenade")->Active());
  TapOn("*Move");
  EXPECT_EQ(Orders->CurrentState(), State::Moving);
  Wait([&] { return NameOf(Me->CurrentNavigation) == "S0"; });
  // One frame more lets the buttons follow the new navigation.
  Frame::Run();
  EXPECT_FALSE(In("*Move")->Active());
}

TEST_F(MatchHud, WhoHasATargetMovesCloserOrAsideAndHoldsOnAsThatOneFalls) {
  Open();
  // Right is an order to step aside, and the test waits for it below.
  Me->EnablePlayerCombatSideMovement = true;
  Move("S0", {-2, 0, -2}, 0);
  Kill(Rival);
  Put(Foe, "N1");
  Put(Me, "S1");
  Wait([&] { return Tappable("*Move") && Tappable("*Right"); });
  EXPECT_EQ(Orders->CurrentState(), State::Combat);
  Kill(Foe);
  // Combat outlasts its target for a moment: it still holds after 0.2 seconds, with Right disabled
  // because there is nobody to step aside from, and has given way to Advance after 0.7. Without
  // the delay the buttons would jump with each enemy that falls.
  RunFor(0.2f);
  EXPECT_EQ(Orders->CurrentState(), State::Combat);
  EXPECT_FALSE(In("*Right")->Get<Button>()->Interactable);
  RunFor(0.5f);
  EXPECT_EQ(Orders->CurrentState(), State::Advance);
  EXPECT_TRUE(Tappable("*Move")) << "it flickers";
  TapOn("*Move");
  Wait([&] { return Me->IsMoving(); });
}

TEST_F(MatchHud, WhatHeIsToldWhileTheMatchTurnsHimHeDoesThen) {
  Open();
  BeSentOn();
  // A copy of where he stands, shifted by half a metre, makes the match move him without any order
  // from the player.
  PVPNavigationResult aside = Me->CurrentNavigation;
  aside.PointPose.Position.x += 0.5f;
  Me->ApplyNavigation(aside);
  RunFor(0.1f);
  // If he stood still, the tap would be an ordinary order and prove nothing about one given on the
  // way.
  ASSERT_TRUE(Me->IsMoving());
  TapOn("*Move");
  Wait([&] { return NameOf(Me->CurrentNavigation) == "S0"; });
}

TEST_F(MatchHud, WhereNothingLeadsOnMoveLeadsToAnyOtherCover) {
  Open();  // it has no goal
  Kill(Foe);
  Kill(Rival);
  Put(Me, "S1");
  Wait([&] { return Tappable("*Move"); });
  TapOn("*Move");
  Wait([&] { return Me->IsMoving(); });
}

TEST_F(MatchHud, HeMayGoOnWhileTheMatchWaitsForHisEnemyToStand) {
  SeeFoeToChoose();
  Me->AssignCombatTarget(Foe.Get());
  // The enemy he has chosen sets off for N0 and can't be fought while he runs. That state is
  // Hidden, and it must not take Move away.
  Foe->ApplyNavigation(PVPNavigationResult::FromSettings(*Point("N0")));
  WaitFor(State::Hidden);
  Wait([&] { return Tappable("*Move"); });
  TapOn("*Move");
  Wait([&] { return Me->IsMoving(); });
}

TEST_F(MatchHud, AGrenadeBesideHimComesBeforeAnyEnemy) {
  Open();
  Put(Foe, "N1");
  Put(Me, "S1");
  Wait([&] { return Tappable("*Move"); });
  Object* frag = Scenes::FindObject("/Frag");
  // Placed before it is switched on, so that the grenade starts beside him and not where the scene
  // keeps it.
  frag->SetPosition(He->Self()->Position());
  frag->SetActive(true);
  Wait([&] { return Tappable("*Grenade"); });
  EXPECT_FALSE(In("*Move")->Active());
  TapOn("*Grenade");
  Wait([&] { return Me->IsMoving(); });
  // The grenade still lies there, but he is already running from it.
  EXPECT_FALSE(In("*Grenade")->Active());
}

TEST_F(MatchHud, WhoComesToWhereAGrenadeLiesIsToldToRun) {
  Open();
  Object* frag = Scenes::FindObject("/Frag");
  frag->SetPosition(Point("S1")->Self()->Position());
  frag->SetActive(true);
  // It lands while he is elsewhere, so the warning has to come from his arrival and can't hang on
  // the moment of landing.
  Wait([&] { return frag->Get<PVPGrenadeTracker>()->HasLanded(); });
  Put(Me, "S1");
  RunFor(0.4f);
  EXPECT_TRUE(Tappable("*Grenade"));
}

TEST_F(MatchHud, ATapThatComesAsTheGrenadeHasGoneSendsHimNowhere) {
  Open();
  BeSentOn();
  Object* frag = Scenes::FindObject("/Frag");
  frag->SetPosition(He->Self()->Position());
  frag->SetActive(true);
  Wait([&] { return Tappable("*Grenade"); });
  frag->SetActive(false);
  Wait([&] { return In("*Move")->Active(); });
  // Move has just taken over from Grenade, and a finger already on its way meant the old order.
  // The first tap is therefore dropped, and the same tap counts half a second later.
  TapOn("*Move");
  RunFor(0.5f);
  EXPECT_FALSE(Me->IsMoving());
  TapOn("*Move");
  Wait([&] { return Me->IsMoving(); });
}

TEST_F(MatchHud, HitFromTheSideHeTakesASaferCoverOrElseAnother) {
  for (const bool isSafer : {true, false}) {
    SCOPED_TRACE(isSafer);
    // Opens a new match in both passes, so the points opened in the first are closed again in the
    // second.
    BeFlanked();
    Point("S3")->SetEnabled(true);  // Foe would hit him there, too
    Move("S2", {0, 0, -15}, -90);
    // With S2 open he has to prefer it to S3. With S2 closed he still runs, to S3, as a poor cover
    // is better than none.
    Point("S2")->SetEnabled(isSafer);
    ASSERT_TRUE(Tappable("*Cover"));
    TapOn("*Cover");
    Wait([&] { return Me->IsMoving(); });
    EXPECT_EQ(NameOf(Me->CurrentNavigation), isSafer ? "S2" : "S3");
  }
}

TEST_F(MatchHud, HeSeesFromWhereHeIsHitOutsideThePicture) {
  Open();
  Put(Foe, "N1");
  Put(Me, "S1");
  RunFor(1);
  // Open has turned damage off, and without a hit there would be nothing to show.
  Health->DamageInShelter = true;
  auto shoot = [&] {
    // One point of damage, so that he lives through both shots.
    DamageData shot = Blow(1, DamageTypes::RifleLight);
    shot.Point = Me->AimPosition();
    shot.Direction = (shot.Point - Foe->AimPosition()).Normalized();
    Health->OnDamage(shot);
    RunFor(0.1f);
  };
  shoot();
  EXPECT_FALSE(In("*Flanked/From")->Active()) << "he sees him";
  // Far to his left and out of the picture, so the sign has to appear and its up direction has to
  // point left, close to x = -1.
  Foe->Controlled->Self()->SetPosition({-20, 0, -8});
  shoot();
  EXPECT_TRUE(In("*Flanked/From")->Active());
  EXPECT_LT(In("*Flanked/From")->Up().x, -0.9f);
  RunFor(3);
  EXPECT_FALSE(In("*Flanked/From")->Active());
}

TEST_F(MatchHud, TheButtonsMakeRoomForTheAimingThumb) {
  Open();
  BeSentOn();
  // Measured while the button is there, as the touches below go to this same pixel after it has
  // gone.
  const Vec2 place = Ui::CenterOf(In("*Move")).Pixel;
  Fire(true);
  RunFor(0.05f);
  EXPECT_EQ(Ui::At(place), nullptr);  // at once, though it still fades
  RunFor(0.2f);
  EXPECT_EQ(In("*Move")->Get<CanvasGroup>()->Alpha, 0);
  Fire(false);
  Wait([&] { return In("*Move")->Get<CanvasGroup>()->Alpha == 1; });
  EXPECT_EQ(Ui::At(place), In("*Move"));
  // Plates lies behind the button and catches the touch, which would otherwise reach the area that
  // aims and fires.
  In("*Move")->SetActive(false);
  EXPECT_EQ(Ui::At(place), In("*Plates")) << "a tap that comes too late fires";
}

// --- whom he chooses ---
TEST_F(MatchHud, EnemiesToTheSideCanBeChosen) {
  SeeFoeToChoose();
  RunFor(0.6f);
  Object* marker = In("*PVP Target Marker");
  Object* arrow = marker->Find("Offscreen Direction");
  // A camera of the test's own makes the marker's place predictable. Looking straight at Foe puts
  // him in the middle of the picture, at 270, 600.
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
  // Somebody behind the camera has no sensible place in the picture, so the marker is held near
  // the edge on his side and the arrow points the way.
  EXPECT_LT(marker->Position().x, 90);
  EXPECT_LT(arrow->Up().x, -0.9f);
  // Back to the game's own camera, with a frame to move the marker before it is tapped.
  Orders->PlayerCamera = nullptr;
  Frame::Run();

  TapOn("*PVP Target Marker");
  EXPECT_EQ(Me->CombatTarget, Foe);
  EXPECT_TRUE(Me->HasUISelectedTarget);
  // The chosen marker fades over about half a second: near 0.5 after a quarter, and gone 0.3
  // seconds later.
  RunFor(0.25f);
  EXPECT_NEAR(marker->Get<CanvasGroup>()->Alpha, 0.5f, 0.1f);
  RunFor(0.3f);
  EXPECT_FALSE(marker->Active());
}

TEST_F(MatchHud, WithAGrenadeInHandNoMarkerTakesTheTouchThatThrowsIt) {
  SeeFoeToChoose();
  He->EquipController->SelectWeapon(2);
  Wait([&] { return He->WeaponController->Context.IsThrowType(); });
  // Time for the marker to fade out, since it needn't vanish at once.
  RunFor(0.5f);
  EXPECT_FALSE(In("*PVP Target Marker")->Active());
  He->EquipController->SelectWeapon(0);
  Wait([&] { return IsFoeMarked(); });
}

// --- what it tells ---
TEST_F(MatchHud, TheScoresAreThereWhileHeWaits) {
  Open();
  Manager->Deaths->GetOrCreateMatchStats(Friend.Get())->Kills = 2;
  // A name is shown as typed. If the rows read tags, this one would turn bold and lose its
  // brackets.
  Foe->Self()->Name = "<b>Foe</b>";
  RunFor(0.2f);
  EXPECT_FALSE(In("*Panel")->Active());
  Health->DamageOutOfShelter = true;
  Kill(Me, Blow(9999, DamageTypes::RifleLight));
  // The hit from Foe's weapon is reported after the death, and the rows below count the kill as
  // his.
  GameEvents::RaiseWeaponHitWithDamage(Foe->Controlled->EquipController->SelectedWeapon(), "", DamageData());
  RunFor(0.1f);
  EXPECT_TRUE(In("*Panel")->Active());
  EXPECT_EQ(TextOf("*Panel/Timer"), "RESPAWN IN 3");
  std::string rows;
  for (Object* row : In("*Panel/Rows")->Children()) {
    rows += format("{} {} {}, ", row->Find("Name")->Get<Text>()->Value, row->Find("Kills")->Get<Text>()->Value,
                   row->Find("Deaths")->Get<Text>()->Value);
    EXPECT_FALSE(row->Find("Name")->Get<Text>()->Rich);
  }
  // His own team comes first and kills count within a team: Player with 0 stands above Foe with 1,
  // but below Friend with 2.
  EXPECT_EQ(rows, "Friend 2 0, Player 0 1, <b>Foe</b> 1 0, Rival 0 0, ");
  Wait([&] { return Health->IsAlive(); });
  RunFor(0.1f);
  EXPECT_FALSE(In("*Panel")->Active());
}

TEST_F(MatchHud, HeSeesHowTheMatchEndedAndInAFreeForAllHisPlace) {
  Open(
      R"("Mode": "Deathmatch", "SpawnPoints": ["/Alpha/0", "/Alpha/1", "/Bravo/0", "/Bravo/1"])",
      R"({ "name": "End", "components": [ { "type": "Canvas" } ], "objects": [ { "name": "Board", "template": "match/board" } ] })");
  // The place is one more than the number of fighters who stand better, so equals share it: nobody
  // is better at first, and later Foe alone is.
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
  // More kills win even with five deaths against none. With equal kills fewer deaths win, and a
  // full tie still has a fixed order, or the rows could swap places while shown.
  for (const Case& each : {Case{{1, 0}, {2, 5}, 1}, {{2, 1}, {2, 3}, -1}, {{2, 1}, {2, 1}, -1}}) {
    for (auto [fighter, score] : {std::pair(Foe, each.Foe), {Rival, each.Rival}}) {
      Manager->Deaths->GetOrCreateMatchStats(fighter.Get())->Kills = score.Kills;
      Manager->Deaths->GetOrCreateMatchStats(fighter.Get())->Deaths = score.Deaths;
    }
    // A negative result puts the first fighter above. Multiplied by Above it is positive when both
    // agree on the sign, and a result of 0 fails as well.
    EXPECT_GT(PVPMatchStatsUI::ComparePlayers(Foe.Get(), Rival.Get(), 0) * each.Above, 0);
    // The last argument is the team listed first, and it outweighs any score: with 0 Player leads,
    // with 1 Foe does.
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
  // Older than a line's whole life by 0.1 seconds, so it must not appear or take one of the four
  // places.
  LogKill("Old", "News", false, life + 0.1);
  LogKill("Ash", "Elm");
  LogKill("Ash", "Fir", true);
  LogKill("", "Oak");
  LogKill("", "Yew", true);
  // While the lines slide in, neighbours have to stay more than half a letter's height apart, or
  // they would run into each other.
  for (int i = 0; i < 25; ++i) {
    Frame::Run();
    for (size_t line = 1; line < In("*Feed")->Children().size(); ++line)
      EXPECT_GT(In("*Feed")->Child(line - 1)->Position().y - In("*Feed")->Child(line)->Position().y, feed.FontSize / 2);
  }
  // A kill without a killer reads as a death, and the mark for the fourth kind of entry moves to
  // the end of the line.
  EXPECT_EQ(lines(), "Ash  >  Elm|Ash  [HS]  Fir|Oak died|Yew died  [HS]");
  float above = INFINITY;
  for (Object* line : In("*Feed")->Children()) {
    EXPECT_EQ(line->Get<CanvasGroup>()->Alpha, 1);
    EXPECT_LT(line->Position().y, above);  // the newest stands at the bottom
    above = line->Position().y;
  }

  LogKill("Elm", "Ash");  // one too many
  // The oldest line makes room by fading: 0.3 of its 0.6 seconds leave it at about half.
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
        // Positions count downwards from the top as negative numbers, so this is the distance from
        // the upper edge.
        const float middle = -line->Get<RectTransform>()->AnchoredPosition().y;
        // A line is cut when its middle comes within a quarter of the font size of either edge. At
        // a size of 40, say, a middle of 6 is nearer than 10, and the line has to be almost faded
        // out by then.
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
  // Equal widths show that the tags in his name are drawn as letters while the colour tag in front
  // takes up no room.
  const float shown = hostile.PreferredWidth();
  hostile.Rich = false;
  hostile.SetText("<b>Foe</b> died");
  EXPECT_EQ(shown, hostile.PreferredWidth());  // his name shows as he typed it
}

TEST_F(MatchHud, NoTagInTheNameOfSomebodyWhoHasLeftWorks) {
  Open();
  // Nobody in the match has this name, so the feed has just the text to go by and must still keep
  // its tags from working.
  LogKill("", "<b>Elm</b>");
  RunFor(0.3f);
  Text& line = *In("*Feed")->Child(0)->Get<Text>();
  const float shown = line.PreferredWidth();
  line.Rich = false;
  line.SetText("<b>Elm</b> died");
  EXPECT_EQ(shown, line.PreferredWidth());
}

TEST_F(MatchHud, TheTeamsAreCounted) {
  // The team in the middle is empty and the enemies have index 2. The count has to skip it instead
  // of reading "2 vs 0".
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
    // Stops just past 0.3, because the bar is compared with that progress below and has little to
    // spare.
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
  // The extremes start at the wrong ends so that the first frame replaces both. One second or so
  // of frames has to hold a whole pulse.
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
  // Nobody holds the flag once Foe has left, but the marker still has to lead there.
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
  Open(R"("FlagCaptureZone": "/Flag")", FlagAt("[0, 0, 0]"));
  Put(Rival, "N2");
  Put(Me, "S2");
  const engine::Image* sign = In("*FlagMarker")->GetInChildren<engine::Image>();
  EXPECT_EQ(sign->Color.a, 1);
  // The marker hangs above its flag. With the flag 4 below Rival's aiming point the sign comes to
  // lie over him and has to turn faint.
  Scenes::FindObject("/Flag")->SetPosition(Rival->AimPosition() - Vec3::Up * 4);
  Frame::Run();
  EXPECT_LT(sign->Color.a, 0.5f);
}

TEST_F(MatchHud, AClockTellsHowLongAMatchLasts) {
  Open("", R"({ "name": "End", "components": [ { "type": "SimpleTimer", "TriggerValue": 90 } ] },
              { "name": "Clock", "components": [ { "type": "PVPMatchClockUI", "End": "/End", "Label": "Left" } ],
                "objects": [ { "name": "Left", "components": [ { "type": "Text" } ] } ] })");
  // The clock shows what is left of 90 seconds, rounded up: 65.5 reads 1:06. Past the end it stays
  // at 0:00 instead of going negative.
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
  // Friend stands to the side, while Foe and Rival share the camera's x so that one name covers
  // the other. The nearer one is kept.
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
    // Twice as far along the line from the eye through the signs, lowered by the height of his
    // head, so that the head is right behind them. It is repeated in each frame to hold him there.
    Rival->Controlled->Self()->SetPosition(eye->Position() + toBar * 2 - height);
    Frame::Run();
  }
  EXPECT_EQ(signs->LocalScale(), Vec3::Zero);
  Rival->Controlled->Self()->SetPosition({x, 0, 7});
  RunFor(0.5f);
  EXPECT_EQ(signs->LocalScale(), Vec3::One);

  // Two metres before the camera, where a sign would be huge. Friend's shrinks to nothing, while
  // Rival's further off stays.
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
    // A ray through the middle height of the picture, followed for 12 metres and brought down to
    // the ground, gives a spot that appears at the wanted x.
    const ViewRay ray = camera.ScreenToRay({x * width, float(Screen::Height()) / 2});
    Foe->Controlled->Self()->SetPosition((ray.Origin + ray.Direction * 12).Flat());
    RunFor(0.5f);
  };
  // At 0.03 of a picture 540 wide he stands 16 pixels from the side, so a name centred on him
  // would stick out and has to be pushed inwards.
  for (float x : {0.03f, 0.5f, 0.97f}) {
    stand(x);
    const float half = name->PreferredWidth() / 2;
    EXPECT_EQ(name->Color.a, 1) << x;
    // Both ends of the text are checked, as its middle alone could be inside while letters are cut
    // off.
    for (float end : {-half, half}) {
      const float there = camera.WorldToScreen(name->Self()->ToWorld({end, 0, 0})).x;
      EXPECT_TRUE(there > 0 && there < width) << x << ": " << there;
    }
  }
  // Once he is outside, his name goes with him and doesn't stick to the edge.
  stand(1.1f);
  EXPECT_EQ(name->Color.a, 0);
}
