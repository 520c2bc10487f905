/*
 * Follows a bot's grenade from the decision to throw, through the action of the hand and the
 * flight, to the blast and the kill it is credited with. OpenFight gives three bots grenades but
 * lets only Foe use them. The manager counts a throw as pending until the grenade is out and the
 * grenade as active until it is gone, and the tests find their way by these two counts.
 */
#include "enemies/humanoidbot/HumanoidBotLoadout.h"
#include "enemies/states/HumanoidBotCombatModule.h"
#include "teammatch/manager/PVPGrenadeTracker.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/grenades/Weapon_BotGrenade.h"
// Last, for the short names that it brings.
#include "tests/teammatch/Match.h"

// Foe throws grenades at Friend, who stands behind the wall in the south.
struct MatchGrenadeUse : MatchTest {
  void OpenFight(std::string_view set = "") {
    Open(set);
    for (Ref<PVPPlayerController> fighter : {Friend, Foe, Rival}) {
      fighter->Bot->Loadout->SetWeapon(Assets::Load<WeaponDataSO>("match/weapons/grenade"),
                                       HumanoidBotLoadout::GrenadeSlot);
      // So much health keeps gunfire from ending the fight before a grenade has been thrown.
      fighter->Controlled->Get<HumanoidBotHealth>()->SetInitialHealth(1e6f);
      fighter->BotGrenadeReactionChance = 1;
      fighter->EnableBotGrenades = fighter == Foe;
    }
    Foe->BotGrenadeInterval = {0, 0};
    Put(Friend, "S1");
    Put(Foe, "N1");
  }
  Weapon* InHand(Ref<PVPPlayerController> fighter) const {
    return fighter->Controlled->EquipController->SelectedWeapon();
  }
};

TEST_F(MatchGrenadeUse, OneThrowsAndTheOtherRuns) {
  OpenFight();
  Wait([&] { return Foe->Grenades->IsBotGrenadeSequenceActive(); });
  EXPECT_EQ(Manager->Grenades->PendingGrenadeThrowCount(), 1);
  // None of these three calls may have an effect during the throw: the target stays Friend and no
  // move is requested.
  Foe->ClearCombatTarget();  // who neither turns to others nor leaves
  Foe->AssignCombatTarget(Me.Get());
  Foe->FindCover();
  EXPECT_EQ(Foe->CombatTarget, Friend);
  EXPECT_FALSE(Foe->CanMove() || Foe->IsNavigationPending());

  Wait([&] { return Manager->Grenades->ActiveGrenadeCount() == 1; });
  // No second throw may follow, or the wait below for a count of 0 active grenades could meet
  // another one.
  Foe->EnableBotGrenades = false;
  EXPECT_EQ(Manager->Grenades->PendingGrenadeThrowCount(), 0);
  EXPECT_FALSE(Friend->Grenades->HasGrenadeWarning());  // it still flies
  Wait([&] { return Friend->Grenades->HasGrenadeWarning(); });
  Wait([&] { return Friend->IsMoving(); });
  EXPECT_TRUE(Friend->IsEscapingGrenade && !Friend->CombatTarget && !Friend->AttackAllowed);
  EXPECT_TRUE(Manager->Grenades->IsPositionSafeFromGrenades(Friend->CurrentNavigation.PointPose.Position));
  // The position is read while the grenade is there, since the distance is measured after it has
  // gone.
  const Vec3 danger = Scenes::FindFirst<PVPGrenadeTracker>()->DangerPosition();
  Wait([&] { return Manager->Grenades->ActiveGrenadeCount() == 0; });
  EXPECT_GT(Distance(Friend->Controlled->Self()->Position(), danger), 3.5f);  // who was quick enough
  EXPECT_FALSE(Friend->Grenades->HasGrenadeWarning());
  Wait([&] { return Friend->AttackAllowed && Foe->AttackAllowed; });
  EXPECT_FALSE(Friend->IsEscapingGrenade);
  EXPECT_EQ(InHand(Foe), Foe->Bot->Loadout->FirstWeapon.Get());
}

TEST_F(MatchGrenadeUse, AThrowThatNeverEndsIsGivenUp) {
  OpenFight();
  auto* fight = Foe->Bot->GetStateModule<HumanoidBotCombatModule>();
  // With this the bot stays with the grenade far longer than the sequence may last, so the time
  // limit has to end it; 12 to 18 seconds are accepted.
  fight->StayWithGrenadeTime = 1e6f;
  Wait([&] { return Foe->Grenades->IsBotGrenadeSequenceActive(); });
  EXPECT_NEAR(Wait([&] { return !Foe->Grenades->IsBotGrenadeSequenceActive(); }), 15, 3);
  EXPECT_EQ(Manager->Grenades->PendingGrenadeThrowCount(), 0);
  fight->StayWithGrenadeTime = 1;
  Wait([&] { return Foe->AttackAllowed && InHand(Foe) == Foe->Bot->Loadout->FirstWeapon.Get(); });
  Wait([&] { return Manager->Grenades->ActiveGrenadeCount() == 1; });  // the next one succeeds
}

// Wherever it comes to lie, it is still its thrower's; and nobody waits for another throw.
TEST_F(MatchGrenadeUse, WhatHeHasThrownOutlivesHim) {
  for (bool leaves : {false, true}) {
    OpenFight();
    Friend->BotGrenadeReactionChance = 0;
    // Friend neither runs nor survives a hit, so the blast leaves an entry in the kill log, from
    // which the thrower's name is read.
    Friend->Controlled->Get<HumanoidBotHealth>()->SetInitialHealth(1);
    Manager->AvailabilityInterval = 1e6f;
    Wait([&] { return Manager->Grenades->ActiveGrenadeCount() == 1; });
    if (leaves) Foe->Self()->SetActive(false);
    else Kill(Foe);
    RunFor(0.1f);
    EXPECT_EQ(Manager->Grenades->PendingGrenadeThrowCount(), 0);
    EXPECT_EQ(Manager->Grenades->ActiveGrenadeCount(), 1);
    Wait([&] { return Manager->Grenades->ActiveGrenadeCount() == 0; });
    RunFor(0.1f);
    ASSERT_FALSE(Manager->Deaths->KillLog().empty());
    EXPECT_EQ(Manager->Deaths->KillLog().back()->KillerName, "Foe");
  }
}

TEST_F(MatchGrenadeUse, HeOnlyThrowsWhenItIsWorthIt) {
  OpenFight();
  // No real throw can interfere now. MayThrow doesn't depend on this switch, as the next wait,
  // which needs a yes, shows.
  Foe->EnableBotGrenades = false;
  Wait([&] { return Foe->AttackAllowed && MayThrow(Foe); });
  // Height is left out. N1 and S1 are 12 apart, well within the 18 that the second case restores.
  const float distance = (Friend->TacticalPosition() - Foe->TacticalPosition()).Flat().Length();
  Weapon_BotGrenade& grenade = *Foe->Bot->Loadout->GrenadeWeapon;
  struct Case {
    const char* What;
    std::function<void(bool)> Spoil;  // false: mends it
  };
  // The cases share one fight, so each must mend what it spoilt before the next begins. The first
  // tries the limit from both sides, 0.01 below and above the distance; in the second a maximum of
  // 0 forbids throwing.
  for (const Case& each :
       {Case{"too far", [&](bool spoilt) { Foe->MaximumBotGrenadeDistance = distance + (spoilt ? -0.01f : 0.01f); }},
        {"no range", [&](bool spoilt) { Foe->MaximumBotGrenadeDistance = spoilt ? 0 : 18; }},
        {"none left", [&](bool spoilt) { grenade.CanThrow = !spoilt; }},
        {"he may not fight", [&](bool spoilt) { Foe->AttackAllowed = !spoilt; }},
        {"he runs from one", [&](bool spoilt) { Foe->IsEscapingGrenade = spoilt; }},
        {"a friend", [&](bool spoilt) { Foe->CombatTarget = spoilt ? Rival : Friend; }}}) {
    // No frame runs between spoiling, asking and mending, so the manager can't change anything in
    // between and the answer depends on this one condition.
    each.Spoil(true);
    EXPECT_FALSE(MayThrow(Foe)) << each.What;
    each.Spoil(false);
    EXPECT_TRUE(MayThrow(Foe)) << each.What;
  }
}

TEST_F(MatchGrenadeUse, TheEndOfTheMatchStopsAThrow) {
  OpenFight();
  // The sequence starts before the hand does, so both are awaited: the match has to end in the
  // middle of the action.
  Wait([&] {
    return Foe->Grenades->IsBotGrenadeSequenceActive() && Foe->Bot->Loadout->GrenadeWeapon->ThrowingAction();
  });
  Manager->WinLevel();
  // No frame has run since the win, so WinLevel itself must have ended the action and let go of
  // the trigger.
  EXPECT_FALSE(Foe->Bot->Loadout->GrenadeWeapon->ThrowingAction() || Foe->Controlled->Input->Shooting);
  EXPECT_EQ(Manager->Grenades->PendingGrenadeThrowCount(), 0);
  RunFor(3);
  EXPECT_EQ(Manager->Grenades->ActiveGrenadeCount(), 0);
}
