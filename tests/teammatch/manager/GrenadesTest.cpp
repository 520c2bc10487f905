/*
 * Checks the grenade rules of a match: which bot may throw, when a grenade counts as landed, whom
 * it warns, how the player escapes, and which projectile a weapon throws. Drop makes a tracked
 * grenade that belongs to the match, and Ask requests a throw for a bot and returns the reason for
 * the answer. Both work on the Manager that Open sets up, so Open comes first in each test. Many
 * steps build on the reservations, pauses or warnings left by the steps before them, so their
 * order matters.
 */
#include "enemies/humanoidbot/HumanoidBotLoadout.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "teammatch/manager/PVPGrenadeTracker.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/grenades/GrenadeProjectile.h"
#include "weapons/grenades/RigidbodyProjectile.h"
#include "weapons/grenades/Weapon_BotGrenade.h"
#include "weapons/grenades/Weapon_Grenade.h"
// Last, for the short names that it brings.
#include "tests/teammatch/Match.h"

// How many grenades there may be, whom they threaten, and where to run.
struct MatchGrenadesTest : MatchTest {
  using Admission = MatchGrenades::GrenadeThrowAdmission;

  // Falls, or lies already, without ever going off by itself.
  PVPGrenadeTracker* Drop(Vec3 place, bool lands = true) {
    Object* grenade = Object::Create("Grenade");
    // The grenade stays off until it has its place, its parts and its OwnerManager, so that the
    // tracker already knows its match when it is enabled.
    grenade->SetActive(false);
    grenade->SetPosition(place);
    grenade->Add<GrenadeFuse>();
    auto* tracker = grenade->Add<PVPGrenadeTracker>();
    tracker->OwnerManager = Manager;
    grenade->SetActive(true);
    if (lands) Wait([&] { return tracker->HasLanded(); });
    return tracker;
  }
  Admission Ask(Ref<PVPPlayerController> bot) {
    Admission admission;
    const bool allowed = Manager->Grenades->TryReserveBotGrenadeThrow(bot.Get(), InHand(bot), admission);
    // Admission starts without a value, so the call has to set it on each way out, and the
    // returned bool must agree with it.
    EXPECT_EQ(allowed, admission == Admission::Allowed);
    return admission;
  }
  static Weapon* InHand(Ref<PVPPlayerController> fighter) {
    return fighter->Controlled->EquipController->SelectedWeapon();
  }
};

TEST_F(MatchGrenadesTest, AreFewAtATime) {
  Open();
  EXPECT_EQ(Ask(Friend), Admission::Allowed);
  EXPECT_EQ(Ask(Friend), Admission::AlreadyReserved);
  EXPECT_EQ(Ask(Foe), Admission::Allowed);  // the second of two: now there is a pause
  EXPECT_EQ(Ask(Rival), Admission::Cooldown);
  EXPECT_NEAR(Manager->Grenades->GrenadeThrowCooldownRemaining(), 5, 1e-3f);
  // Once the 5 s are over, the pause no longer hides the next reason: Friend and Foe still hold
  // both places.
  RunFor(5.1f);
  EXPECT_EQ(Ask(Rival), Admission::CapacityFull);
  Kill(Foe);  // the dead give their place back
  // This takes the second place again, so a new pause begins. The two answers below are still
  // InvalidActor, which shows that the actor is checked before the pause and the capacity.
  EXPECT_EQ(Ask(Rival), Admission::Allowed);
  EXPECT_EQ(Ask(Foe), Admission::InvalidActor);
  EXPECT_EQ(Ask(Me), Admission::InvalidActor);

  // A reservation becomes a grenade, which keeps the place; its explosion doesn't end the pause.
  EXPECT_EQ(Manager->Grenades->PendingGrenadeThrowCount(), 2);
  PVPGrenadeTracker* grenade = Drop({9, 0, 9}, false);
  // The tracker already counts as one active grenade. Releasing Rival's reservation leaves
  // Friend's as the only pending one, so the sum stays 1 + 1 = 2.
  Manager->Grenades->ReleaseBotGrenadeThrow(Rival.Get());
  EXPECT_EQ(Manager->Grenades->ActiveGrenadeCount() + Manager->Grenades->PendingGrenadeThrowCount(), 2);
  Object::DestroyNow(grenade->Self());
  EXPECT_EQ(Manager->Grenades->ActiveGrenadeCount(), 0);
  // Only Friend's reservation is left, so there is room; it is the pause alone that refuses Rival.
  EXPECT_EQ(Ask(Rival), Admission::Cooldown);

  // The obstacles pile up from here, and each answer names the new one although the earlier ones
  // still hold. That fixes the order of the checks: the manager comes before the global switch,
  // and both the switch and the missing weapon come before the capacity, which comes before the
  // pause.
  Manager->MaximumSimultaneousGrenades = 0;
  EXPECT_EQ(Ask(Rival), Admission::ZeroCapacity);
  Admission admission;
  EXPECT_FALSE(Manager->Grenades->TryReserveBotGrenadeThrow(Rival.Get(), nullptr, admission));
  EXPECT_EQ(admission, Admission::MissingWeapon);
  Manager->AllowBotGrenadeThrows = false;
  EXPECT_EQ(Ask(Rival), Admission::GloballyDisabled);
  Manager->SetEnabled(false);
  EXPECT_EQ(Ask(Rival), Admission::ManagerUnavailable);
}

// On the ground at once, on a steep slope when it has come to rest.
TEST_F(MatchGrenadesTest, LandOnceTheyTouchGroundOrLieStill) {
  Open();
  // The two values lie on either side of the limit of 0.3 for how far a contact normal must point
  // upwards to count as ground.
  for (float normal : {0.29f, 0.31f}) {
    PVPGrenadeTracker* grenade = Drop({9, 3, 9}, false);
    auto* body = grenade->Self()->Add<Rigidbody>();
    // Without gravity and with a steady speed it neither reaches the floor nor comes to rest, so
    // only the touch below can make it land.
    body->Gravity = false;
    body->SetVelocity({0, 0, 1});
    engine::Collision touch;
    engine::Contact contact;
    // The sideways part keeps the normal at length 1: for 0.31 it is the root of 1 - 0.0961, about
    // 0.95.
    contact.Normal = {std::sqrt(1 - normal * normal), normal, 0};
    // Contacts only points at the local contact, which therefore has to outlive the call to Touch.
    touch.Contacts = {&contact, 1};
    Touch(grenade, touch);
    EXPECT_EQ(grenade->HasLanded(), normal > 0.3f);
  }
  PVPGrenadeTracker* grenade = Drop({9, 3, 9}, false);
  grenade->Self()->Add<Rigidbody>()->Kinematic = true;  // as the player's is, which code moves
  grenade->Self()->SetActive(false);
  grenade->Self()->SetActive(true);
  for (int i = 0; i < 60; ++i) {  // it crawls
    // Over the 60 frames this adds up to 0.16 m. Even so slow a movement must not be taken for
    // lying still.
    grenade->Self()->SetPosition(grenade->Self()->Position() + Vec3{0.16f / 60, 0, 0});
    Frame::Run();
  }
  EXPECT_FALSE(grenade->HasLanded());
  // Now that nothing moves it any more, it counts as landed after roughly 0.1 to 0.3 s of rest.
  EXPECT_NEAR(Wait([&] { return grenade->HasLanded(); }), 0.2, 0.11);
}

TEST_F(MatchGrenadesTest, ThreatenWhoeverIsNear) {
  Open();
  Put(Friend, "S1");
  Put(Me, "S3");
  const Vec3 place = Friend->TacticalPosition();
  Friend->BotDecisionsEnabled = false;  // who stays
  Friend->BotGrenadeReactionChance = 1;
  // The danger radius is 5 m, so this one lies a centimetre outside it and the next a centimetre
  // inside.
  PVPGrenadeTracker* far = Drop(place + Vec3{-5.01f, 0, 0});
  EXPECT_FALSE(Friend->Grenades->HasGrenadeWarning());
  PVPGrenadeTracker* near = Drop(place + Vec3{-4.99f, 0, 0});
  EXPECT_TRUE(Friend->Grenades->HasGrenadeWarning() && Manager->Grenades->IsGrenadeCombatSuppressed(Friend.Get()));
  EXPECT_FALSE(Me->Grenades->HasGrenadeWarning());
  Object::DestroyNow(near->Self());
  // The warning goes as soon as the near grenade is destroyed, without a frame in between, and the
  // far one doesn't keep it up.
  EXPECT_FALSE(Friend->Grenades->HasGrenadeWarning());
  Object::DestroyNow(far->Self());

  // A bot decides once about each; the player's fighter is always warned.
  Friend->BotGrenadeReactionChance = Me->BotGrenadeReactionChance = 0;
  // It lands half-way between the two, while the chance is 0, so Friend decides against reacting.
  // Raising the chance to 1 and evaluating again must not reopen that decision.
  Drop((place + Me->TacticalPosition()) / 2);
  Friend->BotGrenadeReactionChance = 1;
  Manager->Grenades->EvaluateGrenadesForCharacter(Friend.Get());
  EXPECT_FALSE(Friend->Grenades->HasGrenadeWarning());
  EXPECT_TRUE(Me->Grenades->HasGrenadeWarning());
  // With no radius left, a new evaluation also takes back a warning that was already given.
  Manager->GrenadeDangerRadius = 0;
  Manager->Grenades->EvaluateGrenadesForCharacter(Me.Get());
  EXPECT_FALSE(Me->Grenades->HasGrenadeWarning());
}

TEST_F(MatchGrenadesTest, ThePlayerRunsWhenHeIsTold) {
  Open();
  Put(Me, "S1");
  HoldFire();
  Drop(Me->TacticalPosition() + Vec3{1, 0, 0});
  RunFor(1);
  // A grenade lies one metre away, but the player's fighter doesn't run by himself; he waits for
  // EscapeGrenades.
  EXPECT_FALSE(Me->IsMoving() || Me->IsEscapingGrenade);
  // Only S0 and the player's own S1 stay open, and the grenade below makes S0 useless as a refuge.
  for (const char* point : {"S2", "S3", "N0", "N1", "N2", "N3"}) Point(point)->SetEnabled(false);
  Drop({-6, 0, -6}, false);  // still in the air, towards S0
  Me->EscapeGrenades();
  RunFor(0.2f);
  EXPECT_FALSE(Me->IsMoving() || Me->Grenades->CanRequestGrenadeEscape());
  EXPECT_TRUE(Me->IsEscapingGrenade);  // nowhere to go, and no fight either
  Point("S3")->SetEnabled(true);
  RunFor(0.5f);
  // The first request found no place, so he has to be told again now that S3 is open.
  Me->EscapeGrenades();
  Wait([&] { return Me->IsMoving(); });
  // Moving off isn't enough: the chosen point must itself be out of reach of the grenades.
  EXPECT_TRUE(Manager->Grenades->IsPositionSafeFromGrenades(Me->CurrentNavigation.PointPose.Position));
  Wait([&] { return !Me->IsEscapingGrenade; });
}

// Each weapon throws copies that report, until its bearer leaves or the match is switched off.
TEST_F(MatchGrenadesTest, WeaponsGetTheirOwnBack) {
  Open();
  Friend->Bot->Loadout->SetWeapon(Assets::Load<WeaponDataSO>("match/weapons/grenade"), HumanoidBotLoadout::GrenadeSlot);
  Weapon_BotGrenade* weapon = Friend->Bot->Loadout->GrenadeWeapon.Get();
  // A tracker on the projectile means that the weapon throws the copy made for this match, not its
  // own projectile.
  auto reports = [&] { return weapon->Projectile->Get<PVPGrenadeTracker>() != nullptr; };
  auto templates = [] {
    const Object* root = Scenes::FindObject("PVP Grenade Templates");
    return root ? root->Children().size() : 0;
  };
  // The number of copies while everybody takes part; later counts are measured against it.
  const size_t full = templates();
  EXPECT_TRUE(reports());
  EXPECT_EQ(weapon->Projectile->Get<PVPGrenadeTracker>()->SourceCharacter, Friend);

  Friend->Self()->SetActive(false);
  // Giving back the own projectile is checked after a frame, whereas switching the fighter or the
  // manager on again supplies the copy at once.
  Frame::Run();
  EXPECT_FALSE(reports());
  EXPECT_TRUE(weapon->Projectile->Self()->IsTemplate());
  EXPECT_EQ(templates(), full - 1);
  Friend->Self()->SetActive(true);
  EXPECT_TRUE(reports());
  Manager->Self()->SetActive(false);
  Frame::Run();
  EXPECT_FALSE(reports());
  EXPECT_EQ(templates(), 0u);
  Manager->Self()->SetActive(true);
  EXPECT_TRUE(reports());
  EXPECT_EQ(templates(), full);

  Ref<RigidbodyProjectile> copy = weapon->Projectile;
  Friend->Bot->Loadout->RemoveWeapon(HumanoidBotLoadout::GrenadeSlot);
  Frame::Run();
  // The Ref turns false when its object is destroyed. Removing the weapon has to take the copy
  // along, or it would stay behind among the templates.
  EXPECT_FALSE(copy);
}
