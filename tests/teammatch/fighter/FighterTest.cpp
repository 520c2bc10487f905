/*
 * Drives fighters through single moves, through the loss of a body or an opponent at awkward
 * moments, and through the timed decisions of the bots. The tests open the match, put fighters
 * into cover and then move or switch off points and objects so that the expected choice stands
 * out. A request for a move is answered later and not within the call, so they wait or run frames
 * before they look at the outcome.
 */
#include "teammatch/fighter/PVPFakePlayerAI.h"
#include "tests/teammatch/Match.h"

// A fighter's life and moves, and when the computer's decide on them.
struct MatchFighter : MatchTest {
  static size_t Waypoints() { return Scenes::FindObject("/PVP Waypoints - Player")->Children().size(); }
  static PVPFakePlayerAI& MindOf(Ref<PVPPlayerController> bot) { return *bot->FakePlayerAI; }
};

TEST_F(MatchFighter, AsksForOneMoveAtATime) {
  Open();
  Manager->Targets.push_back(Scenes::FindObject("/Middle"));
  Put(Me, "S1");
  HoldFire();
  Scenes::FindObject("/Middle")->SetPosition({-2, 0, 30});
  // The player's own point is the only one left on, so the request to advance finds nothing: it
  // stops being pending and the waypoint keeps its id.
  for (const Ref<PVPWaypointSettings>& point : Manager->NavigationPoints) point->SetEnabled(point == Point("S1"));
  const size_t before = Waypoints();
  const uint32_t stood = Me->CurrentWaypoint.Id();
  Me->FindCover();  // nobody attacks: there is none
  Me->MoveForwardToTarget();
  EXPECT_TRUE(Me->IsNavigationPending());
  RunFor(0.3f);
  EXPECT_FALSE(Me->IsNavigationPending());
  EXPECT_EQ(Me->CurrentWaypoint.Id(), stood);

  Move("N1", {-2, 0, 6}, 0);  // looks on to the goal
  Point("N1")->SetEnabled(true);
  Me->MoveForwardToTarget();
  Wait([&] { return Me->IsMoving(); });
  EXPECT_EQ(NameOf(Me->CurrentNavigation), "N1");
  EXPECT_EQ(Waypoints(), before + 1);
  Me->MoveForwardToTarget();  // already on the way
  EXPECT_FALSE(Me->IsNavigationPending());
  Wait([&] { return Me->IsStationaryInCover(); });
  RunFor(0.1f);
  EXPECT_EQ(Waypoints(), 1u);  // the former place is forgotten
}

// The first of them is off before the second hears of it.
TEST_F(MatchFighter, HisListenersMayDoAnything) {
  for (int deed = 0; deed < 5; ++deed) {
    Open();
    Put(Foe, "N1");
    Put(Me, "S1");
    Wait([&] { return Foe->AttackAllowed && Foe->CombatTarget == Me; });
    // Both fighters get the listener, so a deed can happen more than once. Deed 2 therefore asks
    // first whether Foe still exists.
    for (Ref<PVPPlayerController> fighter : {Me, Foe})
      fighter->NavigationPositionChanged.Add(nullptr, [=, this](PVPPlayerController*) {
        if (deed == 0) Manager->WinLevel();
        if (deed == 1) Foe->Self()->SetActive(false);
        if (deed == 2 && Foe) Object::DestroyNow(Foe->Self());
        if (deed == 3) Kill(Foe);
        if (deed == 4) Manager->Self()->SetActive(false);
      });
    // The id is taken beforehand because Foe may be destroyed by the time the player's target is
    // compared with him.
    const uint32_t foe = Foe.Id();
    PVPNavigationResult there = PVPNavigationResult::FromSettings(*Point("S2"));
    there.SuggestedCombatTarget = Foe;
    Me->ApplyNavigation(there);
    RunFor(4);
    EXPECT_TRUE(deed == 0 || deed == 4 || Me->CombatTarget.Id() != foe) << deed;
    // Switching Foe off or destroying him takes him from the manager's list, which leaves 3 of 4.
    // One who was killed is still counted after these four seconds.
    EXPECT_EQ(Manager->Fighters()->size(), deed == 1 || deed == 2 ? 3u : 4u) << deed;
  }
}

TEST_F(MatchFighter, WhoIsGoneWhileHeWaitsIsNotSentAnywhere) {
  Open();
  Manager->Targets.push_back(Scenes::FindObject("/Middle"));
  Put(Foe, "N1");
  Put(Friend, "S1");
  for (int deed = 0; deed < 4; ++deed) {
    int answers = 0;
    // Two of the three requests below carry a callback, and both must answer no, hence the 2. The
    // callbacks hold `answers` by reference, so it matters that they come within the second that
    // follows.
    Manager->Places->RequestCover(Rival.Get(), [&](bool found, const PVPNavigationResult&) { answers += !found; });
    Friend->MoveForwardToTarget();
    Foe->FindBotAttackPosition(Friend.Get(), [&](bool moved) { answers += !moved; });
    if (deed == 0) Friend->Self()->SetActive(false), Foe->SetEnabled(false);
    if (deed == 1) Kill(Rival);
    if (deed == 2) Object::DestroyNow(Foe->Self());
    if (deed == 3) Manager->LoseLevel();
    RunFor(1);
    EXPECT_EQ(answers, 2) << deed;
    if (deed == 0) Friend->Self()->SetActive(true), Foe->SetEnabled(true);
    // Foe no longer exists after this deed, and another round would use him.
    if (deed == 2) break;
    RunFor(1);
  }
}

// A body of the same kind goes on to where the old one stood.
TEST_F(MatchFighter, ANewBodyTakesTheOldOnesPlace) {
  Open();
  Put(Friend, "S1");
  HoldFire();
  HBotHandler& handler = *Friend->BotHandler;
  Ref<HumanoidBot> old = handler.Target;
  Object* other = Object::Instantiate(Assets::Load<Object>("match/ally"));
  // The donor's own mind and fighter are switched off, so that Friend alone gives orders to the
  // body he takes over.
  other->Get<PVPFakePlayerAI>()->SetEnabled(false);
  other->Get<PVPPlayerController>()->SetEnabled(false);
  HBotHandler& donor = *other->Get<HBotHandler>();
  donor.UseDefaultEquipment = true;
  donor.DefaultEquipment = handler.DefaultEquipment;
  RunFor(1);
  // This leaves a request open while the body is exchanged; the exchange must drop it.
  Friend->FindCover();
  handler.Target = donor.Target;
  Frame::Run();
  EXPECT_EQ(Friend->Controlled, donor.Target->Controlled);
  EXPECT_FALSE(Friend->IsNavigationPending());
  Object::DestroyNow(old->Self());
  Wait([&] { return Friend->IsStationaryInCover(); });
  EXPECT_EQ(NameOf(Friend->CurrentNavigation), "S1");
}

TEST_F(MatchFighter, ABotThatVanishesBeforeHeIsReadyDoesNoHarm) {
  OpenAlone("", R"({ "name": "Foe", "template": "match/enemy" })");  // without a gun never
  Foe = Fighter("/Foe");
  RunFor(1);
  // The test needs this state, a body that is set up with a bot that isn't ready. Otherwise the
  // destruction below would prove nothing.
  ASSERT_TRUE(Foe->Controlled->IsInitialized() && !Foe->IsBotReady());
  Object::DestroyNow(Foe->Bot->Self());
  RunFor(1);
  EXPECT_FALSE(Foe->IsOperational() || Foe->CanMove());
}

// --- when a bot moves ---
TEST_F(MatchFighter, APlayerWhoseBodyIsGoneDoesNoHarm) {  // any exception in the log fails a test
  Open();
  Me->Controlled = nullptr;
  RunFor(0.1f);
}

TEST_F(MatchFighter, IntervalsAreInOrderAndNeverNone) {
  // A row holds an interval and the bounds for its samples. {3, 1} is put in order as 1 to 3, and
  // whatever is below 0.1 is raised to it, so {-5, 0.2} gives 0.1 to 0.2.
  for (const auto& [interval, low, high] :
       {std::tuple{Vec2{3, 1}, 1.f, 3.f}, {{8, 15}, 8.f, 15.f}, {{0, 0}, 0.1f, 0.1f}, {{-5, 0.2f}, 0.1f, 0.2f}}) {
    float least = 99, most = 0;
    for (int i = 0; i < 1000; ++i) {
      const float sample = PVPFakePlayerAI::Sample(interval);
      least = std::min(least, sample);
      most = std::max(most, sample);
    }
    // If samples spread evenly over the widest range, 8 to 15, a thousand of them all miss the
    // last 0.05 at one end with a chance of about e^-7, less than one in a thousand.
    EXPECT_NEAR(least, low, 0.05f);
    EXPECT_NEAR(most, high, 0.05f);
    EXPECT_TRUE(least >= low && most <= high);
  }
}

TEST_F(MatchFighter, WithoutAnEnemyHeAdvancesFromPointToPoint) {
  Open();
  Manager->Targets.push_back(Scenes::FindObject("/Middle"));
  Scenes::FindObject("/Middle")->SetPosition({2, 0, 30});
  Foe->Self()->SetActive(false);
  Rival->Self()->SetActive(false);
  Put(Friend, "S2");
  // With the goal at z 30, the points at z 6 and 15 now form a line at x 2 and look towards it, so
  // N2 comes before N3.
  Move("N2", {2, 0, 6}, 0);
  Move("N3", {2, 0, 15}, 0);
  MindOf(Friend).AdvanceInterval = {1, 1};
  // Two seconds are twice the interval, so a mind that still decided would have moved him. The
  // time counts anew once it is switched on.
  MindOf(Friend).SetEnabled(false);
  RunFor(2);
  EXPECT_FALSE(Friend->IsMoving() || Friend->BotDecisionsEnabled);
  MindOf(Friend).SetEnabled(true);
  EXPECT_NEAR(Wait([&] { return Friend->IsMoving(); }), 1.1, 0.15);
  EXPECT_EQ(NameOf(Friend->CurrentNavigation), "N2");
  // The next interval is measured from his arrival, so the wait for it must start when he stands.
  Wait([&] { return !Friend->IsMoving(); });
  EXPECT_NEAR(Wait([&] { return Friend->IsMoving(); }), 1.1, 0.15);
  EXPECT_EQ(NameOf(Friend->CurrentNavigation), "N3");
}

TEST_F(MatchFighter, WhoOnlyHidesIsOutflanked) {
  // The box is 1.2 high, twice the wall, and spans x -2.8 to -1.2, so it covers the player at S1
  // (x -2) from the north.
  Open(
      "",
      R"({ "name": "High", "at": [-2, 0.6, -5.2], "components": [ { "type": "BoxCollider", "Size": [1.6, 1.2, 0.4] } ] })");
  Friend->Self()->SetActive(false);
  Rival->Self()->SetActive(false);
  Health->DamageInShelter = true;
  Me->AllowAutoAttackOutsideCurrentAngles = false;  // no turn by itself
  Move("S0", {-9, 0, -6.5f}, 90);                   // beside the player
  Put(Me, "S1");
  Put(Foe, "N1");
  const float whole = Health->Health();
  // Open has set his timed moves to 9999 seconds, so what sends Foe to S0 is the fruitless fight
  // and not one of those intervals.
  Wait([&] { return NameOf(Foe->CurrentNavigation) == "S0"; });
  EXPECT_EQ(Health->Health(), whole);  // the cover has kept it all off
  Wait([&] { return Health->Health() < whole; });
}
