/*
 * Sends one player through a small scene and checks what becomes of him. Enter builds the scene,
 * at need with JSON that overrides his components or adds objects. A test then acts through his
 * controllers, his health or his own commands, lets frames pass with RunFor or Wait, and looks at
 * the result. Events are caught as lines in Heard, a log shared by the whole test, so its order
 * and its length both count, and it is emptied where earlier lines would mislead.
 */
#include "characters/targets/AttackTarget.h"
#include "core/events/GameEvents.h"
#include "engine/device/Platform.h"
#include "engine/physics/Rigidbody.h"
#include "player/character/PlayerHaptics.h"
#include "player/character/PlayerHealer.h"
#include "player/character/PlayerWeaponsOutOfAmmoDetector.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "tests/player/Hero.h"
#include "world/fades/CameraOcclusionFadeController.h"

namespace {

using ThePlayer = Hero;

TEST_F(ThePlayer, EntersDressedAndArmedOnHisSide) {
  Enter();
  EXPECT_EQ(Health->Health(), 100);
  EXPECT_EQ(He->EquipController->SelectedWeapon(), InSlot(0));
  EXPECT_EQ(He->SelfAttackTarget->Tag, 0);
  EXPECT_TRUE(Player->Faction().IsEnemy(1));
}

TEST_F(ThePlayer, DrawsTheFirstWeaponWhenHisStarterSlotIsEmpty) {
  // Slot 3 holds a weapon and is drawn as asked. Slot 1 is empty in this outfit, so the choice
  // falls back to slot 0. With -1 he is to hold nothing, and the fallback must not step in.
  for (auto [starter, drawn] : {std::pair{3, 3}, {1, 0}, {-1, -1}}) {
    // The doubled braces are how format writes single ones; the lone pair takes the slot number.
    Enter(format(R"(":PlayerHumanoid": {{ "TakeWeaponFromSlot": {} }})", starter));
    EXPECT_EQ(He->EquipController->SelectedSlot(), drawn) << starter;
  }
}

TEST_F(ThePlayer, AnswersTheThumbInTimeFromEveryCover) {
  for (ShelterType type : {ShelterType::Sit, ShelterType::Stay})
    for (DirectionType side : {DirectionType::Left, DirectionType::Right}) {
      SCOPED_TRACE(format("type {}, side {}", int(type), int(side)));
      Enter();
      TakeCover(type, side);
      // The blow is never dealt here. CanReceiveDamage is only asked about it, so false means the
      // cover shields him and true means he has come out.
      const DamageData bullet = Blow(1, DamageTypes::RifleLight);
      EXPECT_FALSE(Health->CanReceiveDamage(bullet));
      // A line left from before would end the wait below at once and hide a late shot.
      Heard.clear();
      Hear(He->WeaponController->ShootEvent, "shot");
      Fire(true);
      // Wait hands back the seconds it took, so this limits the time from press to shot.
      EXPECT_LE(Wait([&] { return !Heard.empty(); }), 0.33f);  // and a frame for the press to arrive
      EXPECT_TRUE(Health->CanReceiveDamage(bullet));
      RunFor(0.5f);
      Fire(false);
      EXPECT_LE(Wait([&] { return !Health->CanReceiveDamage(bullet); }), 0.235f);
    }
}

TEST_F(ThePlayer, IsHeardShootingAlsoAfterHeWasSwitchedOff) {
  Enter();
  Hear(GameEvents::PlayerShoot, "shot");
  Fire(true);
  // No frame runs between the press and this, so he is switched off with the trigger held and no
  // shot fired yet. The trigger isn't pressed again later: the shots after he is switched on come
  // from this same press.
  Player->SetEnabled(false);
  RunFor(1);
  EXPECT_TRUE(Heard.empty());
  Player->SetEnabled(true);
  int loaded = InSlot<IWeaponReloadable>(0)->Bullets();
  RunFor(0.5f);
  EXPECT_FALSE(Heard.empty());
  // One line for each round that left the magazine: from 30 down to 25 there must be five. A
  // listener bound a second time when he was switched on again would double the lines.
  EXPECT_EQ(std::ssize(Heard), loaded - InSlot<IWeaponReloadable>(0)->Bullets());
}

TEST_F(ThePlayer, FallsDropsHisWeaponAndKeepsTheOthersOnHim) {
  Enter();
  Weapon *rifle = InSlot(0), *pistol = InSlot(3);
  // The listener looks at the hips while the death is being announced, so "500 limp" says that the
  // body was already given over to physics when others hear of it.
  Player->DeadEvent.Add(nullptr, [&](DamageData damage) {
    Heard.push_back(format("{} {}", damage.Value, He->Body->Hips->Get<Rigidbody>()->Kinematic ? "stiff" : "limp"));
  });
  Health->OnDamage(Blow(500));
  EXPECT_EQ(Heard, Lines{"500 limp"});
  // No frame has run since the blow: the rifle is thrown upwards within the same call.
  EXPECT_GT(rifle->Get<Rigidbody>()->Velocity().y, 1);
  RunFor(3);
  EXPECT_LT(He->Body->Head->Position().y, 0.6f);
  // The rifle has left his hierarchy and lies by the ground, while the pistol, which he didn't
  // hold, stays by his hips as he falls.
  EXPECT_FALSE(rifle->Self()->IsBelow(Player->Self()));
  EXPECT_NEAR(rifle->Self()->Position().y, 0.2f, 0.4f);
  EXPECT_LT(Distance(pistol->Self()->Position(), He->Body->Hips->Position()), 0.4f);
}

TEST_F(ThePlayer, KilledAsHeChangesWeaponsHeDrawsNoneAnyMore) {
  Enter();
  He->EquipController->SelectWeapon(3);
  // This stops in the middle of the change, with the old weapon put away and the one from slot 3
  // not yet in hand. The draw that is still to come must not be carried out by a dead man.
  Wait([&] { return !He->EquipController->SelectedWeapon(); });
  Health->Kill();
  RunFor(2);
  EXPECT_FALSE(He->EquipController->SelectedWeapon());
}

TEST_F(ThePlayer, GetsUpAgainAndFightsWithTheWeaponThatHeKept) {
  Enter(R"(":PlayerHumanoid": { "DropWeaponOnDeadProbability": 0 })");
  TakeCover();
  Health->Kill();
  RunFor(1);
  Hear(Player->RevivedEvent, "revived");
  Player->GoToWork();
  // Checked without a frame in between: GoToWork restores his health before it returns.
  EXPECT_EQ(Health->Health(), 100);
  Hear(He->WeaponController->ShootEvent, "shot");
  Fire(true);
  // The wait ends with the second line, before another shot can add a third and spoil the
  // comparison below.
  Wait([&] { return Heard.size() == 2; });
  EXPECT_EQ(Heard, (Lines{"revived", "shot"}));
  EXPECT_GT(He->Body->Head->Position().y, 1);
}

TEST_F(ThePlayer, CanFightAgainWhateverHeWasDoingWhenHeFellOrWasArmedAnew) {
  Enter(
      R"(":PlayerEquipmentLoader": { "SlotsConfig": [ { "SlotType": "Main", "Source": "UserData" },
           { "SlotType": "Sidearm", "Source": "UserData" }, { "SlotType": "Throwable1", "Source": "UserData", "InfiniteReserve": true } ] })",
      R"({ "name": "A", "template": "cover-point", "at": [3, 0, 4] }, { "name": "B", "template": "cover-point", "at": [-3, 0, 2] })");
  Hear(He->WeaponController->ShootEvent, "shot");
  // Each round throws eight random commands at him, then brings him back in one fixed way and
  // demands a shot. Nothing is reset between rounds but what that recovery does, so a state left
  // over from one round burdens the next.
  for (int round = 0; round < 25; ++round) {
    for (int command = 0; command < 8; ++command) {
      // The upper bound is left out: 0 to 4 pick one command each, and 5 to 7 all go to the
      // trigger, three in eight.
      switch (Random::Range(0, 8)) {
        case 0: Player->RunTo(At<WayPoint>(Random::Range(0, 2) ? "/A" : "/B")); break;
        case 1: He->EquipController->SelectWeapon(Random::Range(0, 3)); break;
        case 2: He->Reload(); break;
        // Two of these outweigh his 100 health, so in many rounds he falls, with other commands
        // still to come.
        case 3: Health->OnDamage(Blow(60)); break;
        case 4: Player->EquipmentLoader->Reload(), Player->TakeStarterWeapon(); break;
        // 0 lets the trigger go, 1 and 2 both press it.
        default: Fire(Random::Range(0, 3)); break;
      }
      RunFor(Random::Range(0.f, 0.5f));
    }
    // He may be dead, so he has to be up before he is armed anew. The log is emptied last, or a
    // shot from the random part would count as proof.
    Player->GoToWork();
    Player->EquipmentLoader->Reload();
    Player->TakeStarterWeapon();
    Heard.clear();
    Fire(true);
    ASSERT_LT(Wait([&] { return !Heard.empty(); }), 4) << "round " << round;
  }
}

TEST_F(ThePlayer, FightsOnTheWayOnlyWhenHeIsToldTo) {
  struct Case {
    void (PlayerHumanoid::*Command)(WayPoint*);
    float Speed;
    bool Fights;
  };
  for (Case each : {Case{&PlayerHumanoid::RunTo, 4.1f, false}, Case{&PlayerHumanoid::WalkTo, 2, false},
                    Case{&PlayerHumanoid::WalkToWithCombat, 2, true}, Case{&PlayerHumanoid::CrouchTo, 1, false}}) {
    Enter("", R"({ "name": "Far", "at": [0, 0, 25], "components": [ { "type": "WayPoint" } ] })");
    (*Player.*each.Command)(At<WayPoint>("/Far"));
    // The first second gets him up to speed and isn't measured. Over the next one the distance
    // equals the speed, and even at 4.1 he covers some 8 of the 25 on his way, so he doesn't
    // arrive meanwhile.
    RunFor(1);
    float from = Player->Self()->Position().z;
    RunFor(1);
    EXPECT_NEAR(Player->Self()->Position().z - from, each.Speed, 0.1f);
    EXPECT_EQ(He->CombatController->IsCombatReady(), each.Fights) << each.Speed;
  }
}

TEST_F(ThePlayer, HisSlungRifleFadesOnlyWhileHeLeansLeftWithAPistol) {
  for (auto [side, slot, fades] :
       {std::tuple{DirectionType::Left, 3, true}, {DirectionType::Right, 3, false}, {DirectionType::Left, 0, false}}) {
    Enter();
    He->EquipController->ForceSelectWeapon(slot);
    TakeCover(ShelterType::Stay, side);
    // The controller sits on the rifle in slot 0, also when the pistol is in his hand.
    auto* fade = InSlot(0)->Get<CameraOcclusionFadeController>();
    ASSERT_TRUE(fade);
    He->Input->SetLookOut(true);
    RunFor(0.5f);
    EXPECT_EQ(fade->FadeEnabled, fades) << slot;
    He->Input->SetLookOut(false);
    RunFor(0.5f);
    EXPECT_FALSE(fade->FadeEnabled);
  }
}

class AllowedHaptics : public PlayerHaptics {
 public:
  bool IsEnabled() const override { return true; }
  // Naming the base lets the JSON below fill _player, which isn't declared here.
  static void Describe(Type<AllowedHaptics>& type) { type.Base<PlayerHaptics>(); }
};

TEST_F(ThePlayer, FeelsOnlyHisOwnHitsAndNearBlastsAndOnlyWhereThatIsAllowed) {
  // It has to be known before Enter, whose JSON names the type.
  Types::Add<AllowedHaptics>();
  Enter("", R"({ "name": "Hand", "components": [ { "type": "AllowedHaptics", "_player": "/Player" } ] })");
  // Takes the recorded vibrations and leaves an empty list, so each call counts what came since
  // the last one.
  auto felt = [] { return std::exchange(Platform::Current().Vibrations, {}).size(); };
  // Plays one hit as two events when it is a headshot: first the headshot, then the weapon's
  // record without the flag. Together they must be felt once, hence 1 in both cases below. The
  // frame is run before counting.
  auto hit = [&](std::string by, bool head) {
    DamageData damage;
    damage.SourceTag = by;
    damage.IsHeadshot = head;
    if (head) GameEvents::RaiseActorHeadshotted(damage);
    damage.IsHeadshot = false;  // the weapon's own record
    GameEvents::RaiseWeaponHitWithDamage(nullptr, by, damage);
    Frame::Run();
    return felt();
  };
  EXPECT_EQ(hit("Player", false), 1u);
  EXPECT_EQ(hit("Player", true), 1u);
  EXPECT_EQ(hit("Bot", false) + hit("Bot", true), 0u);
  // Three blasts give two vibrations, so the reach ends between 25 and 35.
  for (float away : {10.f, 25.f, 35.f}) HapticImpulseSource::ImpulseEvent.Raise({{away, 0, 0}, nullptr, {}});
  EXPECT_EQ(felt(), 2u);
  InSlot<IWeaponReloadable>(0)->SetBullets(0);
  He->Reload();
  RunFor(3);
  EXPECT_EQ(felt(), 3u);
  Scenes::FindObject("/Hand")->SetActive(false);  // his own are left, under the game's setting
  EXPECT_EQ(hit("Player", false), 0u);
}

TEST_F(ThePlayer, IsHealedAsALevelSays) {
  using enum PlayerHealer::ValueTypes;
  struct Case {
    void (PlayerHealer::*Operation)();
    PlayerHealer::ValueTypes Type;
    float Value, Threshold, Before, After;
  };
  Enter("", R"({ "name": "Healer", "components": [ { "type": "PlayerHealer" } ] })");
  PlayerHealer& healer = *At<PlayerHealer>("/Healer");
  // All amounts are against a maximum of 100: 0.25 normalized adds 25, and 10 becomes 35. The
  // threshold itself is no longer below the threshold: 59 is set to 80, but 60 stays 60. Adding
  // stops at it, so 40 + 30 gives 60 and not 70, and 70 isn't pulled down to it.
  for (Case each :
       {Case{&PlayerHealer::Set, Normalized, 1, 0, 10, 100}, Case{&PlayerHealer::Add, Normalized, 0.25f, 0, 10, 35},
        Case{&PlayerHealer::SetWithThreshold, Absolute, 80, 60, 59, 80},
        Case{&PlayerHealer::SetWithThreshold, Absolute, 80, 60, 60, 60},
        Case{&PlayerHealer::AddWithThreshold, Absolute, 30, 60, 40, 60},
        Case{&PlayerHealer::AddWithThreshold, Absolute, 30, 60, 70, 70},
        Case{&PlayerHealer::AddWithThreshold, Normalized, 0.25f, 0.6f, 10, 35}}) {
    healer.ValueType = each.Type;
    healer.Value = each.Value;
    healer.ValueThreshold = each.Threshold;
    Health->SetHealth(each.Before);
    (healer.*each.Operation)();
    EXPECT_FLOAT_EQ(Health->Health(), each.After) << each.Value << " at " << each.Before;
  }

  // The healer still holds the last case, 0.25 with a threshold of 0.6, so any of the four
  // operations would lift him to 25 if it didn't heed his death.
  Health->Kill();
  for (auto heal :
       {&PlayerHealer::Set, &PlayerHealer::Add, &PlayerHealer::SetWithThreshold, &PlayerHealer::AddWithThreshold})
    (healer.*heal)();
  EXPECT_EQ(Health->Health(), 0) << "the dead stay dead";
}

TEST_F(ThePlayer, LosesOnceWhenHisLastRoundIsFiredWhateverHisSidearmHolds) {
  // Blind watches no slots at all. Were "none of them has ammo" taken as true for an empty list,
  // it would end the level at once.
  Enter("", R"({ "name": "Watch", "components": [ { "type": "PlayerWeaponsOutOfAmmoDetector" } ] },
               { "name": "Blind", "components": [ { "type": "PlayerWeaponsOutOfAmmoDetector", "WeaponSlots": [] } ] })");
  const auto& ends = At<HerosLevel>("/Level")->Ends;
  Hear(At<PlayerWeaponsOutOfAmmoDetector>("/Watch")->ConditionEvent, "out");
  // Neither half alone is the end: first the magazine is empty with a reserve left, then the
  // reserve is empty with one round in the magazine. Firing that round makes both true.
  InSlot<IWeaponReloadable>(0)->SetBullets(0);
  RunFor(0.1f);
  InSlot<IWeaponReloadable>(0)->SetBullets(1);
  He->WeaponController->GetAmmoEntry(InSlot(0))->Set(0);
  RunFor(0.1f);
  EXPECT_TRUE(ends.empty());
  Fire(true);
  RunFor(1);
  EXPECT_EQ(Heard, Lines{"out"});
  // Stops here if there is no end or a second one, before the first is read.
  ASSERT_EQ(ends.size(), 1u);
  EXPECT_FALSE(ends[0].IsWon);
  EXPECT_EQ(ends[0].Reason, LevelEndReasons::OutOfAmmo);
}

}  // namespace
