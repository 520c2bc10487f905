// A whole soldier and his commands.
#include "characters/combat/CombatStates.h"
#include "characters/targets/AttackTarget.h"
#include "enemies/humanoidbot/HumanoidBot.h"
#include "enemies/humanoidbot/HumanoidBotVoice.h"
#include "engine/audio/AudioSource.h"
#include "player/character/HeldSoldier.h"
#include "tests/characters/Soldiers.h"

namespace {

using Orders = Drill;

// Events of the orders, the motion, the cover, the weapon and the combat go into one list, so the
// test fixes their order across modules and not just within each. Afterwards it checks what the
// list can't show: the rounds, who fired and where he ended up.
TEST_F(Orders, TakesCoverFiresThreeShotsReloadsAndWalksOn) {
  WayPoint *cover = CoverAt({3, 0, 4}), *exit = PointAt({-3, 0, 6});
  Dummy* target = PlaceDummy("Target", {4, 1.2f, 16});
  IK->LookAtPoint->SetPosition(target->Self()->Position());
  // The hit is noted when it reaches the target, the shot when the weapon tells of it. The
  // expected list has "hit" before "shot" each time, so the bullet has already landed when
  // ShootEvent fires.
  target->WhenHit = [&] { Heard.push_back("hit"); };
  Hear(He->GoToRequested, "asked");
  Hear(Motion->PrepareMoveEvent, "prepare");
  Hear(cover->IncomingEvent, "incoming");
  Hear(Motion->MoveEvent, "move");
  Hear(Motion->DestinationTransitionEvent, "last steps");
  Hear(Motion->DestinationEvent, "arrived");
  Hear(cover->EnterEvent, "shelter entered");
  Hear(Cover->EnterCoverEvent, "in cover");
  Combat->LookOut->LookOutEvent.Add(nullptr, [&](bool out) { Heard.push_back(out ? "out" : "hidden"); });
  Hear(Weapons->ShootEvent, "shot");
  Combat->ActionChangedEvent.Add(nullptr, [&](bool special) { Heard.push_back(special ? "action" : "fighting"); });
  Hear(Weapons->StartReloadEvent, "reload");
  Hear(Weapons->ReloadDumpEvent, "dump");
  Hear(Weapons->ReloadPutEvent, "put");
  Hear(Weapons->ShutterReloadEvent, "bolt");
  Hear(Weapons->EndReloadEvent, "loaded");
  Hear(cover->ExitEvent, "shelter left");
  Hear(Cover->ExitCoverEvent, "out of cover");
  Hear(exit->EnterEvent, "exit entered");

  He->GoTo(cover);
  Wait([&] { return Cover->InCover(); });
  EXPECT_LT(Distance(Root->Position(), {3, 0, 4}), 0.06f);
  Fire(true);
  // Three shots: 30 - 3 = 27. Releasing the trigger here keeps a fourth out of the list.
  Wait([&] { return Rifle->Bullets() == 27; });
  Fire(false);
  // He reloads only once he is back behind the cover, which puts "hidden" before "action" and
  // "reload".
  Wait([&] { return !Combat->LookOut->IsLookOut(); });
  He->Reload();
  // The reload has to be under way when the next command comes, or there would be nothing to wait
  // for.
  RunFor(0.1f);
  He->GoToWalk(exit);  // waits for the reload
  WaitForArrival();

  // The second "asked" stands right after "reload", but its "prepare" only after "loaded": the
  // command is taken at once and carried out later. Until then he stays in the shelter.
  EXPECT_EQ(Heard,
            (Lines{"asked",        "prepare", "incoming",     "move",    "last steps",   "arrived", "shelter entered",
                   "in cover",     "out",     "hit",          "shot",    "hit",          "shot",    "hit",
                   "shot",         "hidden",  "action",       "reload",  "asked",        "dump",    "put",
                   "bolt",         "loaded",  "shelter left", "prepare", "out of cover", "move",    "fighting",
                   "exit entered", "arrived"}));
  EXPECT_EQ(Rifle->Bullets(), 30);
  EXPECT_EQ(target->Hits.at(0).SourceTag, "Player");
  EXPECT_LT(Distance(Root->Position(), {-3, 0, 6}), 0.06f);
}

TEST_F(Orders, ShootsAtWhereBodiesAreInThisVeryFrame) {
  // Jumps 3 m aside in every frame, as late as anything moves; he aims at where it will be.
  struct Jumper : Component {
    // The parity of the frame number picks the side, so he is at x = 1.5 and x = -1.5 in turn and
    // never twice in the same place.
    void OnLateFrame() override { Self()->SetPosition({Clock::Frame() % 2 ? 1.5f : -1.5f, 1.4f, 12}); }
  };
  // The type has to be registered before the component is added.
  Types::Add<Jumper>();
  Dummy* target = PlaceDummy("Target", {});
  target->Self()->Add<Jumper>();
  // The aim point hangs on the target with no offset, so it jumps along with it. He must read it
  // after the jump of the same frame.
  IK->LookAtPoint->SetParent(target->Self(), false);
  IK->LookAtPoint->SetLocalPosition({});
  Fire(true);
  Wait([&] { return Rifle->Bullets() == 20; });
  // 30 - 20 = 10 rounds and 10 hits. A shot aimed with the position of the frame before would go 3
  // m wide.
  EXPECT_EQ(target->Hits.size(), 10u);
}

TEST_F(Orders, IsSetUpOnce) {
  // He has been set up by now, so this second call must change nothing; the weapon's place on the
  // hand shows it.
  He->Initialize();
  EXPECT_EQ(Rifle->Self()->Parent(), He->Body->RightItemSocket.Get());  // the inventory didn't hang it up again
}

TEST_F(Orders, AGoToWaitsForAReloadOrCancelsIt) {
  Rifle->SetBullets(5);
  He->Reload();
  He->GoTo(PointAt({0, 0, 5}));
  EXPECT_TRUE(He->WaitGoToAction());
  Wait([&] { return !Weapons->IsReloading(); });
  // The reload has ended but the waiting command has not yet started. It is taken up in the next
  // frame, which is why one frame runs before the motion is checked.
  EXPECT_FALSE(Motion->InProcess());
  Frame::Run();
  EXPECT_TRUE(Motion->IsMoving());
  EXPECT_FALSE(He->WaitGoToAction());
  WaitForArrival();

  // With this off, the same command doesn't wait: it breaks off the reload and he moves at once.
  // The magazine isn't filled yet after 0.6 s, so he keeps his 5 rounds.
  He->GoToWaitReload = false;
  Rifle->SetBullets(5);
  He->Reload();
  RunFor(0.6f);
  He->GoTo(PointAt({0, 0, 0}));
  EXPECT_TRUE(Motion->IsMoving() && !Weapons->IsReloading());
  EXPECT_EQ(Rifle->Bullets(), 5);
}

// Only one command can wait. Whatever comes later replaces it, whether it has to wait itself, like
// a second GoTo, or is carried out at once, like a teleport. The dropped point must not even hear
// that he is coming.
TEST_F(Orders, ANewerCommandDropsOneThatWaits) {
  WayPoint *first = PointAt({0, 0, 5}), *second = PointAt({4, 0, 0});
  Hear(first->IncomingEvent, "first");
  He->WaitGoToRelease = true;
  He->GoTo(first);
  He->GoTo(second);
  RunFor(1);
  // Compared exactly: while the release is held back he doesn't stir.
  EXPECT_EQ(Root->Position(), Vec3::Zero);
  He->WaitGoToRelease = false;
  WaitForArrival();
  EXPECT_EQ(Motion->GetCurrentTarget(), second);

  He->WaitGoToRelease = true;
  He->GoTo(first);
  He->GoTeleport(PointAt({-4, 0, 0}));
  EXPECT_FALSE(He->WaitGoToAction());
  He->WaitGoToRelease = false;
  // Had the dropped command survived, he would set off now that it is released, and would be away
  // from x = -4 after this second.
  RunFor(1);
  EXPECT_NEAR(Root->Position().x, -4, 0.01f);
  EXPECT_EQ(Heard, Lines{});
}

TEST_F(Orders, AGoToThatWaitsOutlastsHisBeingSwitchedOff) {
  Rifle->SetBullets(5);
  He->Reload();
  He->GoTo(PointAt({0, 0, 5}));
  // The command is still waiting for the reload at this point. Switching him off must not lose it,
  // nor leave him waiting for a reload that no longer runs.
  Root->SetActive(false);
  Root->SetActive(true);
  WaitForArrival();
  EXPECT_NEAR(Root->Position().z, 5, 0.06f);
}

TEST_F(Orders, RefusesToMoveWhenToldSo) {
  WayPoint* point = PointAt({0, 0, 5});
  Hear(He->GoToRequested, "asked");
  // Both kinds of command are tried. Refused means that he stays exactly where he is and that
  // GoToRequested isn't even raised.
  auto stays = [&] {
    He->GoTo(point);
    He->GoTeleport(point);
    RunFor(0.5f);
    return Root->Position() == Vec3::Zero && Heard.empty();
  };
  He->GoToIgnore = true;
  EXPECT_TRUE(stays());
  He->GoToIgnore = false;
  He->EnterCutscene();
  // The cutscene alone isn't the reason here: its state says whether commands to move are allowed,
  // and they are switched off explicitly.
  He->CutsceneState.SetMovementCommandsAllowed(false);
  EXPECT_TRUE(stays());
  He->RestoreFromCutscene();
  Root->SetActive(false);
  EXPECT_TRUE(stays());
  Root->SetActive(true);
  // The same calls work as soon as he is active again, which also shows that the checks above
  // don't pass merely because the lambda can't fail.
  EXPECT_FALSE(stays());
}

TEST_F(Orders, ACutsceneTakesEverythingFromHimAndGivesItBack) {
  Hear(He->EnterCutSceneEvent, "enter");
  Hear(Weapons->CancelReloadEvent, "cancel");
  Hear(He->ExitCutSceneEvent, "exit");
  Rifle->SetBullets(20);
  He->Reload();
  // The trigger stays held through the whole scene. He must not fire during it, and must start
  // again by himself when it is over.
  Fire(true);
  RunFor(0.5f);
  He->PrepareToCutscene();
  RunFor(3);
  // Three seconds on, the magazine still holds 20: the reload was cancelled, not just hidden, and
  // no shot was fired.
  EXPECT_EQ(Rifle->Bullets(), 20);
  EXPECT_EQ(Playing(1), "None");
  EXPECT_EQ(IK->LeftHandWeight(), 0);
  EXPECT_EQ(IK->Aim->Weight, 0);

  He->RestoreFromCutsceneWithWeapon();
  EXPECT_EQ(Playing(1), "Primary.Idle");
  // Getting him back means both: he shoots again and his left hand is fully on the weapon.
  Wait([&] { return Rifle->Bullets() < 20 && IK->LeftHandWeight() == 1; });
  EXPECT_EQ(Heard, (Lines{"enter", "cancel", "exit"}));
}

// Only the walk with permission lets him shoot. Walking without it, or running or crouching with
// it, does not.
TEST_F(Orders, FightsOnTheMoveOnlyWhenHeWalksAndMay) {
  using enum HumanoidMotion::MoveModes;
  struct Case {
    HumanoidMotion::MoveModes Mode;
    bool Allowed, Shoots;
  };
  for (Case each :
       {Case{Walk, true, true}, Case{Walk, false, false}, Case{Run, true, false}, Case{Crouch, true, false}}) {
    // Undoes the case before: he stops firing, goes back to the start and gets a full magazine, so
    // that fewer than 30 rounds can only come from this case.
    Fire(false);
    He->GoTeleport(PointAt({0, 0, -8}));
    RunFor(0.5f);
    Rifle->SetBullets(30);
    He->GoToWithMode(PointAt({0, 0, 8}), each.Mode, each.Allowed);
    Fire(true);
    // The way is 16 m, and even at a run of 4.1 m/s he covers only about 8 m in two seconds. Shots
    // fired after an arrival can't blur the result.
    RunFor(2);
    EXPECT_EQ(Rifle->Bullets() < 30, each.Shoots) << int(each.Mode) << each.Allowed;
  }
}

TEST_F(Orders, ShootsOnlyWhenWhollyAimedAndHalfASecondAfterAReload) {
  Fire(true);
  // The time from the trigger to being fully aimed. The later wait, after the reload, is longer at
  // 0.54 s.
  EXPECT_NEAR(Wait([&] { return Combat->CanShoot(); }), 0.4f, 0.03f);
  Wait([&] { return Rifle->Bullets() < 30; });
  He->Reload();
  Wait([&] { return !Weapons->IsReloading(); });
  EXPECT_NEAR(Wait([&] { return Combat->CanShoot(); }), 0.54f, 0.05f);
}

TEST_F(Orders, AShelterMayTakeHisShots) {
  WayPoint* cover = CoverAt({0, 0, 2});
  // The shelter takes the trigger for itself: it is told in each of the 50 frames, and he neither
  // leans out nor fires.
  cover->ChildShelter->ConsumeShootAction = true;
  Hear(cover->ChildShelter->ShootActionEvent, "trigger");
  He->GoTeleport(cover);
  Fire(true);
  Frame::Run(50);
  EXPECT_EQ(Heard.size(), 50u);
  EXPECT_EQ(Combat->LookOut->LookOutValue(), 0);
  // Forcing him out shows that the shots are withheld by the shelter and not just because he is
  // hidden: he is out, and still has 30 rounds.
  Combat->SetLookOutForced(true);
  RunFor(1);
  EXPECT_TRUE(Combat->LookOut->IsLookOut());
  EXPECT_EQ(Rifle->Bullets(), 30);
}

TEST_F(Orders, TellsOfANewTargetOnce) {
  using enum HumanoidCombatController::AimTargetSources;
  AttackTarget* target = Object::Create("Target")->Add<AttackTarget>();
  Combat->AimTargetChanged.Add(nullptr, [&](AttackTarget* now) { Heard.push_back(now ? "target" : "none"); });
  Combat->SetAimTarget(target, Auto);
  Combat->SetAimTarget(target, Auto);
  Combat->SetAimTarget(target, Manual);
  Combat->SetAimTarget(nullptr, Auto);
  Combat->SetAimTarget(nullptr, Auto);
  // The source counts as part of the target. Auto twice is told once, the change to Manual is told
  // again for the same target, and of the two empty ones only the first is told.
  EXPECT_EQ(Heard, (Lines{"target", "target", "none"}));
}

struct Taunt : Drill {
  Taunt() {
    Hear(State->StartEvent, "start");
    Hear(State->TeaseEvent, "gesture");
    Hear(State->EndEvent, "end");
  }
  // Initialised before the constructor's body runs and after the base, so Combat is there to be
  // read and State is ready for the three subscriptions.
  Ref<CombatTeaseState> State = Combat->TeaseState;
};

TEST_F(Taunt, RunsItsCourseAsOftenAsHeMay) {
  Fire(true);
  He->Tease();
  // "start" and "gesture" are the two entries waited for. The 0.2 s between the order and the
  // gesture is the time he takes to lower the weapon.
  EXPECT_NEAR(Wait([&] { return Heard.size() == 2; }), 0.2f, 0.03f);
  Frame::Run();
  EXPECT_TRUE(Playing(3).starts_with("Taunt"));
  // During the gesture the aim turns his head instead of the weapon. Line of fire and hand come
  // back to the usual reference once he fights again.
  EXPECT_EQ(IK->Aim->Aimed, He->Body->Head);
  // The gesture's 1.5 s, 0.2 s more and the delay afterwards. The trigger is held all the while,
  // yet the magazine stays full until the action is over.
  EXPECT_NEAR(Wait([&] { return !Combat->IsActionPlaying(); }), 1.5f + 0.2f + State->AfterTeaseDelay, 0.08f);
  EXPECT_EQ(Rifle->Bullets(), 30);
  Wait([&] { return Rifle->Bullets() < 30; });
  EXPECT_EQ(IK->Aim->Aimed, IK->AimReference);

  // With the default count one taunt is all he may do, so this one is refused and adds no events.
  He->Tease();
  Frame::Run();
  EXPECT_FALSE(Combat->IsActionPlaying());
  EXPECT_EQ(Heard, (Lines{"start", "gesture", "end"}));
}

// A bot without a brain.
class Speaker : public HumanoidBot {
 public:
  static void Describe(Type<Speaker>& type) { type.Base<HumanoidBot>(); }

 protected:
  // Both are emptied so that nothing of the bot's own start-up runs. It has just what the test
  // gives it: the soldier and the voice.
  void OnCreate() override {}
  void OnStart() override {}
};

TEST_F(Taunt, ABotSaysALineWithTheGesture) {
  Types::Add<Speaker>();
  std::unique_ptr<BotVoiceProfileSO> lines(static_cast<BotVoiceProfileSO*>(Types::Of<BotVoiceProfileSO>().Make()));
  lines->Tease = {Assets::Load<AudioClip>("ui/reward")};
  auto* voice = Root->Add<HumanoidBotVoice>();
  voice->VoiceProfile = lines.get();
  voice->AudioSource = Object::Create("Mouth")->Add<AudioSource>();
  auto* bot = Root->Add<Speaker>();
  bot->Controlled = He;
  bot->VoiceModule = voice;
  He->Tease();
  // The line belongs to the gesture and not to the order, so there is silence while he is still
  // lowering the weapon.
  EXPECT_FALSE(voice->AudioSource->IsPlaying());
  Wait([&] { return Heard.back() == "gesture"; });
  EXPECT_TRUE(voice->AudioSource->IsPlaying());
}

TEST_F(Taunt, CutShortItEndsOnceAndLeavesNothingBehind) {
  // One taunt for each of the three passes.
  State->TeaseMaxCount = 3;
  // The weapon is down after 0.2 s and the gesture lasts 1.5 s, so 0.1, 1 and 2 s each fall into
  // another stage.
  for (float after : {0.1f, 1.f, 2.f}) {  // lowering his weapon, in the gesture, in the delay after it
    Heard.clear();
    He->Tease();
    RunFor(after);
    // Giving him back his control is what cuts the taunt short. The three seconds after it are
    // long enough for a second "end" to show up, if the old course were still running.
    Combat->EnableControll();
    RunFor(3);
    EXPECT_EQ(std::ranges::count(Heard, "end"), 1) << after;
    EXPECT_EQ(Playing(3), "Idle");
    EXPECT_EQ(IK->Aim->Aimed, IK->AimReference);
    EXPECT_EQ(IK->LeftHandWeight(), 1);
  }
}

TEST_F(Orders, TheDeadNeitherReloadNorTaunt) {
  Rifle->SetBullets(1);
  Root->Get<Life>()->End();
  He->Reload();
  He->Tease();
  EXPECT_FALSE(Combat->IsActionPlaying());
}

// Any command in any state, ten thousand frames long: afterwards he still obeys.
struct Rough : Drill, testing::WithParamInterface<int> {
  // A consumable weapon draws on an ammo entry, so it gets one with 5 in it, registered before the
  // weapon goes into the slot. Whatever was in the slot is replaced.
  void Arm(int slot, std::string_view kind) {
    Weapon* weapon = Object::Instantiate(Assets::Load<Object>(format("weapons/{}", kind)))->Get<Weapon>();
    if (weapon->Get<IWeaponConsumable>()) {
      auto supply = std::make_shared<AmmoEntry>();
      supply->Set(5);
      Weapons->RegisterAmmoEntry(weapon, supply);
    }
    He->Inventory->ReplaceInSlot(slot, weapon, true);
  }
  Weapon* InSlot(int slot) const { return static_cast<Weapon*>(He->Inventory->Slots[size_t(slot)].Item.Get()); }
};

// Random commands run against him while weapons, places and the target are destroyed under his
// hands. The seed is the test's parameter, so a failing run can be repeated. Between the commands
// he must come to rest by himself now and then; at the end he must still walk to a cover, draw,
// reload and hit.
TEST_P(Rough, HandlingLeavesHimAbleToMoveAndShoot) {
  RandomSource dice{uint64_t(GetParam())};
  std::vector<Ref<WayPoint>> places(7);
  Ref<Dummy> target;
  // Fills up whatever has been destroyed: a Ref to a destroyed object reads as empty. It runs
  // before every command, which is why the commands can use the slots and places without checking.
  auto replace = [&] {
    const Vec3 spots[] = {{0, 0, 0}, {0.3f, 0, 0}, {4, 0, 3}, {8, 0, 1}, {15, 0, 1}, {-3, 0, 2}, {0, 0, -20}};
    // Indices 1 and 4 become plain points, the other five covers of a random kind and direction.
    // The last spot, z = -20, can't be reached.
    for (size_t i = 0; i < places.size(); ++i)
      if (!places[i])
        places[i] = i % 3 == 1 ? PointAt(spots[i])
                               : CoverAt(spots[i], ShelterType(dice.Range(0, 4)), DirectionType(dice.Range(0, 3)),
                                         dice.Range(0.f, 360.f));
    constexpr const char* Kinds[] = {"pistol",       "rifle",       "gemini", "mule",       "frag-grenade",
                                     "attack-drone", "bot-grenade", "rifle",  "salamander", "injector"};
    for (int slot : {0, 1})
      if (!InSlot(slot)) Arm(slot, Kinds[dice.Range(0, int(std::size(Kinds)))]);
    if (!target)
      (target = PlaceDummy("Target", {0, 1.4f, 12}))->WhenHit = [&] {
        Weapon* held = Equip->SelectedWeapon();
        // One hit in eight destroys something from inside the hit itself: the weapon that is
        // firing or, if he holds none or the dice say so, the target.
        if (dice.Range(0, 8) == 0) Object::Destroy(held && dice.Range(0, 2) ? held->Self() : target->Self());
      };
  };
  // The upper bound is exclusive, so usually one of the first six places is drawn. One time in
  // four the seventh, unreachable one is in the draw as well. The teleport draws from the first
  // six only.
  auto place = [&] { return places[size_t(dice.Range(0, 6 + (dice.Range(0, 4) == 0)))].Get(); };
  // High enough that the count doesn't stop the taunts during the run.
  Combat->TeaseState->TeaseMaxCount = 10000;
  Combat->SwapAfterThrow = true;
  std::optional<HeldSoldier> moment;
  const std::function<void()> commands[] = {
      [&] { He->GoTo(place()); },
      [&] { He->GoTo(place()); },
      [&] { He->GoToWithMode(place(), dice.Range(0, 3), dice.Range(0, 2)); },
      [&] { He->GoTeleport(places[size_t(dice.Range(0, 6))].Get()); },
      [&] { Motion->ForceStop(); },
      [&] { Motion->BeginManualControl(), Frame::Run(dice.Range(0, 3)), Motion->EndManualControl(); },
      [&] { Motion->Disable(), Frame::Run(dice.Range(0, 3)), Motion->Enable(); },
      [&] { Cover->ExitCover(); },
      [&] { Cover->LeaveCoverImmediately(); },
      [&] { Fire(true); },
      [&] { Fire(dice.Range(0, 2)); },
      [&] {
        // Not every weapon can be reloaded, so the pointer is checked. Three rounds leave the
        // reload something to do.
        if (Weapons->Context.Reloadable) Weapons->Context.Reloadable->SetBullets(3);
        He->Reload();
      },
      [&] { Weapons->CancelReload(); },
      [&] { He->GoToWaitReload = !He->GoToWaitReload; },
      [&] { He->Tease(); },
      [&] { Equip->SelectWeapon(dice.Range(0, 2)); },
      [&] { Equip->HideWeapon(); },
      [&] { Equip->ForceSelectWeapon(dice.Range(0, 2)); },
      [&] { Equip->InterruptWeaponState(); },
      [&] { Equip->DisableWeaponLayer(); },
      [&] { He->Animation->HinRandom(); },
      [&] { He->PrepareToCutscene(), Frame::Run(dice.Range(0, 10)), He->RestoreFromCutsceneWithWeapon(); },
      [&] { moment.emplace(He.Get()); },
      [&] {
        if (!moment) return;
        if (dice.Range(0, 2)) moment->Holster();
        if (dice.Range(0, 2)) moment->Draw(InSlot(dice.Range(0, 2)));
        if (dice.Range(0, 2)) moment->KeepWeapon();
        if (dice.Range(0, 2)) return;
        moment->TakeBody(dice.Range(0, 2) * 0.25f);
        moment->MoveByClips(dice.Range(0, 2));
        Body->CrossFade("KickCut", 0.2f, 0);
      },
      [&] { moment.reset(); },
      [&] { Root->SetActive(false), Frame::Run(dice.Range(0, 3)), Root->SetActive(true); },
      [&] {  // he falls, and gets up again
        // He is released first, so that the fall doesn't happen while something else still holds
        // him. Getting up then restores motion and combat before life, after up to 59 frames on
        // the ground.
        moment.reset();
        Root->Get<Life>()->End();
        Motion->Disable();
        Combat->DisableControll();
        Equip->DropSelected({}, {});
        Frame::Run(dice.Range(0, 60));
        Motion->Enable();
        Combat->EnableControll();
        Root->Get<Life>()->Revive();
      },
      [&] { Object::Destroy(InSlot(dice.Range(0, 2))->Self()); },
      [&] { Object::Destroy(place()->Self()); },
  };
  // Now and then he is left alone, and whatever he was doing must come to its end by itself.
  auto comesToRest = [&] {
    // A held soldier would not come to rest by himself, so the hold is given up before waiting.
    moment.reset();
    Wait([&] {
      if (Weapons->Context.IsThrowType()) Fire(false);  // a grenade is aimed for as long as he likes
      return !He->WaitGoToAction() && !Motion->InProcess() && !Cover->InCoverTransition() &&
             !Combat->IsActionPlaying() && !Weapons->IsReloading() && !Equip->SwapAction() &&
             !Weapons->Context.IsThrowingAction();
    });
  };
  // Counted by the clock and not by turns, because many commands run frames of their own. The
  // first failure ends the loop, so the state isn't stirred up any further.
  for (int64_t end = Clock::Frame() + 10000; Clock::Frame() < end && !HasFailure();) {
    replace();
    commands[dice.Range(0, int(std::size(commands)))]();
    if (dice.Range(0, 25) == 0) comesToRest();
    else Frame::Run(dice.Range(0, 2) ? dice.Range(0, 3) : dice.Range(0, 30));
  }

  Fire(false);
  comesToRest();
  Frame::Run();
  replace();
  // The last volley must not destroy the target or the weapon.
  target->WhenHit = nullptr;
  // A fresh cover, so the result doesn't depend on what became of the others. He may start from
  // anywhere, even from beyond the link.
  WayPoint* cover = CoverAt({-1, 0, 5});
  He->GoTo(cover);
  Wait([&] { return Cover->IsInShelter(cover->ChildShelter.Get()); });
  Equip->ForceHideWeapon(false);
  Arm(1, "rifle");
  Equip->SelectWeapon(1);
  Wait([&] { return !Equip->SwapAction(); });
  // Ends the test here if another weapon is in his hands, since the next line reaches through
  // Reloadable without a check.
  ASSERT_EQ(Equip->SelectedWeapon(), InSlot(1));
  // With an empty magazine, the three hits below prove that the reload worked too.
  Weapons->Context.Reloadable->SetBullets(0);
  He->Reload();
  target->Hits.clear();
  IK->LookAtPoint->SetPosition(target->Self()->Position());
  Fire(true);
  Wait([&] { return target->Hits.size() >= 3; });
}
// The end of the range is exclusive, so the seeds are 1 to 4.
INSTANTIATE_TEST_SUITE_P(Seeds, Rough, testing::Range(1, 5));

}  // namespace
