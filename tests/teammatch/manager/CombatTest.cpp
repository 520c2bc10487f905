/*
 * Lets a few fighters meet and follows whom the manager lets them shoot and where they can hide.
 * Put and Move set up the places, then Wait or RunFor lets the game go on until a target or
 * AttackAllowed has changed. Some results have to hold at once, with no frame in between, as when
 * a fighter is switched off. The cover test holds fire, so that it can ask CoverFor repeatedly in
 * one situation.
 */
#include "engine/navigation/NavSurface.h"
#include "engine/physics/Collider.h"
#include "tests/teammatch/Match.h"

// The registry of fighters, whom each may shoot, and cover from the side.
struct MatchCombat : MatchTest {
  PVPPlayerController* Join(int preferredTeam = -1) {
    auto* late = Object::Create("Late")->Add<PVPPlayerController>();
    late->Manager = Manager;
    // The preference has to be in Participants before RegisterCharacter runs. A negative team adds
    // no entry and leaves the choice to the manager.
    if (preferredTeam >= 0) Manager->Participants.push_back({late, preferredTeam});
    Manager->RegisterCharacter(late);
    return late;
  }

  // Foe fires at the player from there, past the wall; S2 and S3 are left to flee to.
  void FireFromTheWest() {
    Move("N0", {-14, 0, -8}, 90);
    Put(Me, "S1");
    Put(Foe, "N0");
    HoldFire();
    for (std::string_view other : {"S0", "N1", "N2", "N3"}) Point(other)->SetEnabled(false);
    Foe->AssignCombatTarget(Me.Get());
  }
};

TEST_F(MatchCombat, WhoComesLateJoinsATeamWithRoom) {
  Open();
  // Two already fight on each side, so team 0 is full and team 1 has one place left. Registering
  // the third again changes nothing: the count stays 5.
  Manager->Teams[0].ParticipantCount = 2;
  Manager->Teams[1].ParticipantCount = 3;
  PVPPlayerController* third = Join();
  Manager->RegisterCharacter(third);
  EXPECT_EQ(Manager->GetCharacterTeam(third), 1);
  EXPECT_EQ(Manager->Fighters()->size(), 5u);

  PVPPlayerController* fourth = Join();
  EXPECT_TRUE(Logged.Has("PVP: no free team slot for the joining participant."));
  EXPECT_EQ(Manager->GetCharacterTeam(fourth), -1);
  EXPECT_FALSE(Manager->AreEnemies(fourth, Me.Get()) || Manager->AreEnemies(Foe.Get(), fourth));
  Join(0);
  Join(7);
  EXPECT_EQ(Logged.Count("PVP: the joining participant's preferred team is invalid or full."), 2);
}

TEST_F(MatchCombat, EachFightsTheNearestThenTheNext) {
  Open();
  Put(Friend, "S1");
  Put(Rival, "N3");
  Put(Foe, "N1");
  Wait([&] { return Friend->AttackAllowed && Friend->CombatTarget == Foe; });
  Wait([&] { return Foe->AttackAllowed && Rival->AttackAllowed; });
  std::vector<Ref<PVPPlayerController>> attackers;
  Manager->GetAttackers(Friend.Get(), attackers);
  EXPECT_EQ(attackers, (std::vector{Foe, Rival}));

  // Takes effect within the call: Friend loses target and permission, Foe's point is free, and Foe
  // no longer counts as an attacker. The next target comes only as the game goes on.
  Foe->Self()->SetActive(false);  // who leaves
  EXPECT_FALSE(Friend->CombatTarget || Friend->AttackAllowed);
  EXPECT_EQ(Manager->Places->OccupiedWaypoints().size(), 2u);
  Manager->GetAttackers(Friend.Get(), attackers);
  EXPECT_EQ(attackers, std::vector{Rival});
  Wait([&] { return Friend->AttackAllowed; });
  EXPECT_EQ(Friend->CombatTarget, Rival);
}

TEST_F(MatchCombat, WhoseEnemyIsGoneStillEndsHisReload) {
  Open();
  Put(Friend, "S1");
  Put(Foe, "N1");
  const HumanoidWeaponsController& weapons = *Friend->Controlled->WeaponController;
  // Caught in the middle: the reload has begun and the gun still needs it. Losing the enemies
  // breaks it off, yet he has to complete one later with nobody to fight.
  Wait([&] { return weapons.IsReloading() && weapons.Context.IsNeedReload(); });
  for (const Ref<PVPPlayerController>& enemy : {Foe, Rival}) enemy->Self()->SetActive(false);
  EXPECT_FALSE(Friend->CombatTarget || weapons.IsReloading());
  Wait([&] { return !weapons.Context.IsNeedReload(); });
}

TEST_F(MatchCombat, OnTheWayHeKeepsWhomHeMovesFor) {
  Open();
  Put(Foe, "N1");
  Put(Friend, "S0");
  Wait([&] { return Friend->AttackAllowed; });
  PVPNavigationResult there = PVPNavigationResult::FromSettings(*Point("S3"));
  Friend->ApplyNavigation(there);  // for nobody
  RunFor(0.5f);
  EXPECT_TRUE(Friend->IsMoving() && !Friend->CombatTarget);
  Wait([&] { return Friend->AttackAllowed; });
  there = PVPNavigationResult::FromSettings(*Point("S0"));
  // Without a suggested target the move above dropped the old one. With it he keeps Foe on the
  // way, but may not fire until he has arrived.
  there.SuggestedCombatTarget = Foe;
  Friend->ApplyNavigation(there);
  RunFor(0.5f);
  EXPECT_TRUE(Friend->IsMoving() && Friend->CombatTarget == Foe && !Friend->AttackAllowed);
  Wait([&] { return Friend->AttackAllowed; });
}

TEST_F(MatchCombat, BotsLookForTargetsInTurns) {
  Open();
  for (float interval : {0.25f, 0.f}) {  // none counts as 0.02 s
    Manager->AvailabilityInterval = interval;
    std::array<int, 3> looks{};
    std::array<double, 3> next{};
    for (int frame = 0; frame < 120; ++frame) {
      Frame::Run();
      int now = 0;
      // A changed due time means that the fighter has looked. next starts at 0, so in frame 0 all
      // three seem to have looked, which is why that frame is let off.
      for (size_t i = 0; i < 3; ++i)
        if (const double due = NextLook(std::array{Friend, Foe, Rival}[i]); std::exchange(next[i], due) != due)
          ++looks[i], ++now;
      EXPECT_TRUE(now <= 1 || frame == 0);
    }
    // 120 frames are about 2 s, which makes 8 looks at 0.25 s. At 0.02 s the limit of one look a
    // frame decides: 120 shared by three is 40.
    for (int count : looks) EXPECT_NEAR(count, interval > 0 ? 8 : 40, 2);
  }
}

// Friend fires at Foe from the west, past Foe's wall.
TEST_F(MatchCombat, CoverIsWhereHeCanFightBack) {
  Open();
  Move("S0", {-14, 0, 8}, 90);
  Put(Foe, "N1");
  Put(Friend, "S0");
  HoldFire();
  EXPECT_EQ(CoverFor(Foe), "none");  // nobody attacks Foe
  Friend->AssignCombatTarget(Foe.Get());
  ASSERT_TRUE(Manager->Places->NeedsCover(Foe.Get()));
  Move("N2", {0, 0, 9}, -90);
  Move("N3", {3, 0, 15}, -90);
  EXPECT_EQ(CoverFor(Foe), "N2");

  Shelter* shelter = Point("N2")->Waypoint->ChildShelter.Get();
  Object* plate = Object::Create("Plate");
  plate->SetPosition({-2, 1, 9});
  plate->Add<BoxCollider>()->Size = {0.2f, 4, 2};
  plate->SetActive(false);
  struct Case {
    const char* What;
    std::function<void(bool)> Spoil;  // false: mends it
  };
  // Each row spoils one thing about N2, which sends Foe to N3, and mends it again, so that the
  // rows don't add up. In the last, N2 is about 14.04 from the attacker at S0, within 14.1, while
  // N3 is about 18.4 away.
  for (const Case& each :
       {Case{"stops no bullet", [&](bool spoilt) { shelter->BlockDamage = !spoilt; }},
        {"is no cover",
         [&](bool spoilt) { shelter->Type = spoilt ? Shelter::ShelterType::Empty : Shelter::ShelterType::Sit; }},
        {"looks away",
         [&](bool spoilt) {
           Move("N2", {0, 0, 9}, spoilt ? 90 : -90);
         }},
        {"is blind", [&](bool spoilt) { plate->SetActive(spoilt); }},
        {"is off", [&](bool spoilt) { Point("N2")->SetEnabled(!spoilt); }},
        {"is where he stands",
         [&](bool spoilt) {
           Move("N2", {spoilt ? -2.f : 0, 0, spoilt ? 7.9f : 9}, -90);
         }},
        {"is too near to an enemy", [&](bool spoilt) { Manager->CoverEnemyDeadZoneRadius = spoilt ? 14.1f : 5; }}}) {
    each.Spoil(true);
    EXPECT_EQ(CoverFor(Foe), "N3") << each.What;
    each.Spoil(false);
    EXPECT_EQ(CoverFor(Foe), "N2") << each.What;
  }

  // Another one behind Foe's back: only what also hides Foe from that one will do.
  Manager->Mode = PVPmanager::MatchMode::Deathmatch;
  Manager->CoverEnemyDeadZoneRadius = 0;
  Move("S1", {14, 0, 10}, -90);
  Put(Rival, "S1");
  Rival->AssignCombatTarget(Foe.Get());
  ASSERT_TRUE(Rival->AttackAllowed);
  EXPECT_EQ(CoverFor(Foe), "S2");  // far off, where both are before Foe
  Point("S2")->SetEnabled(false);
  Point("S3")->SetEnabled(false);
  EXPECT_EQ(CoverFor(Foe), "none");
  // Now the plate shields N3 from the east. The line from Rival at x 14, z 10 to N3 at x 3, z 15
  // crosses x 4.5 at a z of about 14.3, within the plate's 14 to 16.
  plate->SetPosition({4.5f, 1, 15});
  plate->SetActive(true);
  EXPECT_EQ(CoverFor(Foe), "N3");

  Foe->FindCover();
  Wait([&] { return NameOf(Foe->CurrentNavigation) == "N3" && Foe->IsStationaryInCover(); });
  EXPECT_EQ(Foe->CombatTarget, Friend);
}
