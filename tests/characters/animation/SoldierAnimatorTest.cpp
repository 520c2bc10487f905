// What the game's code waits for from a soldier's animator. Every test runs twice: with the soldier's clips, and
// without a model, where the states alone must do.
#include <set>

#include "characters/animation/AnimatorEventsListener.h"
#include "characters/combat/HumanoidCoverStateBehaviour.h"
#include "characters/combat/HumanoidLookOutStateBehaviour.h"
#include "core/events/AnimatorSignals.h"
#include "engine/animation/AnimationClip.h"
#include "engine/data/Files.h"
#include "engine/data/Problems.h"
#include "tests/World.h"

using engine::Animator;
using engine::AnimatorController;
using Vask::AnimatorSignals::AnimatorSignal;

namespace {

// With true he gets the finished controller, with false the one from WithoutModel. Signals and
// event texts both go into Heard, in the order in which they come; a signal is written as its tag
// and name, such as weapon:reload_end.
struct Soldier : testing::TestWithParam<bool> {
  Soldier() {
    Scenes::Open("{}");
    Object* body = Object::Create("Soldier");
    Body = body->Add<Animator>();
    Body->Controller = GetParam() ? Assets::Load<AnimatorController>("animators/soldier") : WithoutModel();
    Body->Self()->Add<Vask::AnimatorSignals::AnimatorSignalDispatcher>()->SignalEvent.Add(
        nullptr, [this](const AnimatorSignal& signal) {
          Heard.push_back(signal.Tag + ":" + signal.Signal);
          // A reload is left as soon as ExitReloadLock is false, so without this answer it would
          // break off before its last signals.
          if (signal.Is("reload_start")) Body->SetBool("ExitReloadLock", true);  // as the weapons controller does
          if (signal.Is("reload_end")) Body->SetBool("ExitReloadLock", false);
        });
    Body->Self()->Add<AnimatorEventsListener>()->Event.Add(nullptr,
                                                           [this](std::string text) { Heard.push_back(text); });
    // Fetched after the controller is set, since the behaviours belong to its states.
    _lookOuts = Body->Behaviours<HumanoidLookOutStateBehaviour>();
    Frame::Run();
    // What the first frame says on entering the default states is no part of a test.
    Heard.clear();
  }

  // Fills a bare controller from the same record as the finished one and builds it with no model.
  // The states, their transitions and their signals must then work without clips, and the record
  // may not give rise to a single problem.
  static AnimatorController* WithoutModel() {
    const auto& type = Types::Of<AnimatorController>();
    auto* controller = static_cast<AnimatorController*>(type.Make());
    controller->Key = "soldier without a model";
    engine::Problems problems("soldier.json");
    ReadRecord(
        type, controller,
        engine::ReadJson(engine::ReadFile(Assets::FileOf(engine::IdOf<AnimatorController>(), "animators/soldier"))),
        {.Content = true, .Found = &problems});
    controller->Build(nullptr, problems);
    EXPECT_EQ(problems.Count(), 0);
    return controller;
  }

  // As the look-out controller reads it.
  float LookOut() const {
    // While one state fades into another, both can be active; the one entered last counts. With
    // none active he isn't looking out at all, which is 0.
    const HumanoidLookOutStateBehaviour* last = nullptr;
    for (const auto* state : _lookOuts)
      if (state->IsActive && (!last || state->EnterOrder > last->EnterOrder)) last = state;
    return last ? last->LookOutValue : 0;
  }
  // During a transition this names the state he is going to, so a fade shows here as soon as it
  // has begun, not when it is over.
  std::string Playing(int layer = 0) const {
    auto next = Body->NextState(layer);
    return (next.State ? next : Body->CurrentState(layer)).State->Name;
  }
  // Seconds until it holds; fails after ten.
  template <class Condition>
  float Wait(Condition holds) {
    // The condition is asked before the first frame, so what holds already gives 0. Time is the
    // game's, and running out of it fails the test without ending it.
    double start = Clock::Game();
    while (!holds() && Clock::Game() < start + 10) Frame::Run();
    EXPECT_LT(Clock::Game(), start + 10) << "it never came; playing " << Playing(0) << ", " << Playing(1);
    return float(Clock::Game() - start);
  }
  // Poses go from 0 to 5; 4 is Cover.SitLeft and 5 is Cover.SitRight. The loops below write -1 for
  // standing in the open. CoverMode stays on until a test clears it.
  void TakeCover(int pose) {
    Body->SetInt("CoverPose", pose);
    Body->SetBool("CoverMode", true);
  }

  Ref<Animator> Body;
  std::vector<std::string> Heard;
  std::vector<HumanoidLookOutStateBehaviour*> _lookOuts;
  using Lines = std::vector<std::string>;
};

TEST_P(Soldier, LeansOutWhereverHeIs) {
  // Whoever may shoot waits for a value of 0.999, also in the open.
  for (int pose : {-1, 0, 1, 2, 3, 4, 5}) {
    SCOPED_TRACE(format("cover pose {}", pose));
    // CoverMode isn't cleared between the rounds, so from pose 1 on he changes from cover to
    // cover.
    if (pose >= 0) TakeCover(pose);
    RunFor(1);
    EXPECT_EQ(LookOut(), 0);
    Body->SetBool("LookOut", true);
    float out = Wait([&] { return LookOut() >= 0.999f; });
    EXPECT_LT(out, 0.45f);
    // From pose 2 on, leaning out must take its time, over 0.25 s. Before that it may be quicker,
    // but it still needs at least one frame.
    EXPECT_GT(out, pose >= 2 ? 0.25f : 0);
    // Three seconds are there to catch a state that runs out and drops the value while the flag is
    // still set.
    RunFor(3);
    EXPECT_EQ(LookOut(), 1);
    Body->SetBool("LookOut", false);
    EXPECT_LT(Wait([&] { return LookOut() < 0.1f; }), 0.45f);
    RunFor(0.5f);
  }
  // Turning round half-way out goes on from there, both ways.
  TakeCover(4);
  RunFor(1);
  float before = 0, jump = 0;
  for (int i = 0; i < 100; ++i) {
    // The flag changes every nine frames: on for frames 0 to 8, off for 9 to 17, and so on, so
    // that he is turned back on his way.
    Body->SetBool("LookOut", i / 9 % 2 == 0);
    Frame::Run();
    // The exchange hands out the last frame's value and stores the new one, so jump keeps the
    // largest step between two frames. Starting from 0 is right, because he has been in cover for
    // a second without looking out.
    jump = std::max(jump, std::abs(LookOut() - std::exchange(before, LookOut())));
  }
  EXPECT_LT(jump, 0.15f);
}

TEST_P(Soldier, MovesBeforeAllElse) {
  // Both ends of a transition count, so that neither fading into the walk nor fading between two
  // moving states looks like a halt.
  auto moves = [&] {
    return Body->CurrentState(0).Tag == engine::HashOf("MoveLoop") ||
           Body->NextState(0).Tag == engine::HashOf("MoveLoop");
  };
  for (int pose : {-1, 0, 1, 2, 3, 4, 5}) {
    SCOPED_TRACE(format("from cover pose {}", pose));
    if (pose >= 0) TakeCover(pose);
    // Odd poses look out, and so does -1, since -1 % 2 is -1 and thus true. The walk has to win
    // over both cover and look-out, whichever he comes from.
    Body->SetBool("LookOut", pose % 2);
    RunFor(1);
    Body->SetBool("IsMove", true);
    Body->SetBool("CoverMode", false);
    EXPECT_LT(Wait(moves), 0.35f);
    RunFor(1);
    EXPECT_TRUE(moves());
    // Both flags change before the same frame. If IsMove fell a frame earlier, he could go to
    // another state without the stop.
    Body->SetBool("IsStopping", true);
    Body->SetBool("IsMove", false);
    Frame::Run();
    EXPECT_EQ(Playing(), "Stop");
    // LookOut is cleared as well, or he would end leaning out and not in Idle.
    Body->SetBool("IsStopping", false);
    Body->SetBool("LookOut", false);
    RunFor(1);
    EXPECT_EQ(Playing(), "Idle");
  }
  // Who walks and shoots counts as looking out.
  Body->SetFloat("MoveValue", 0.5f);
  Body->SetBool("IsMove", true);
  Body->SetBool("LookOut", true);
  RunFor(1);
  EXPECT_TRUE(moves());
  EXPECT_EQ(LookOut(), 1);
  // A short slide goes from cover to cover without steps.
  Body->SetBool("IsMove", false);
  Body->SetBool("LookOut", false);
  TakeCover(2);
  RunFor(1);
  // CoverMode stays on and just the pose changes, from 2 to 5. One frame is enough, as Playing
  // names the state he is going to.
  TakeCover(5);
  Frame::Run();
  EXPECT_EQ(Playing(), "Cover.SitRight.Enter");
}

TEST_P(Soldier, EntersAndRegainsHisCover) {
  int entered = 0;
  // Entries with a time of 0 are counted, and every pose must add exactly one: after pose 3 the
  // count is 4. A second one would tell the game twice that he has arrived.
  for (auto* state : Body->Behaviours<HumanoidCoverStateBehaviour>())
    state->EnterEvent.Add(nullptr, [&](HumanoidCoverStateBehaviour*, float time) { entered += time == 0; });
  for (int pose = 0; pose <= 5; ++pose) {
    // Leaving cover in between makes him enter each pose from Idle.
    Body->SetBool("CoverMode", false);
    RunFor(1);
    EXPECT_EQ(Playing(), "Idle");
    TakeCover(pose);
    RunFor(1);
    EXPECT_EQ(entered, pose + 1);
  }
  EXPECT_EQ(Playing(), "Cover.SitRight");
  // A cut scene in cover ends with a fade to "Idle", and he sits down again.
  Body->CrossFade("C4Cut", 0.25f);
  RunFor(1);
  EXPECT_EQ(Playing(), "Cut.C4Cut");
  Body->CrossFade("Idle", 0.25f);
  RunFor(1);
  EXPECT_EQ(Playing(), "Cover.SitRight");
  // Play doesn't fade, so the new state is there without a frame, even though CoverPose still says
  // 5.
  Body->Play("Cover.StandLeft", 0);  // teleported
  EXPECT_EQ(Playing(), "Cover.StandLeft");
}

TEST_P(Soldier, ReloadsAndThrows) {
  // The order matters as much as the names: the magazine is moved and the rounds are counted by
  // these signals.
  const Lines whole{"weapon:reload_start", "weapon:reload_dump",    "weapon:reload_take",
                    "weapon:reload_put",   "weapon:reload_shutter", "weapon:reload_end"};
  Body->SetBool("IsEquiped", true);
  // EquipType decides which hold follows the reload: 2 is the primary weapon, 1 the sidearm, and 3
  // something to throw. The state is given by its hash here, and by its name further down; both
  // must work.
  for (auto [state, type, hold] : {std::tuple{"Reload", 2, "Primary.Idle"}, {"ReloadSidearm", 1, "Sidearm.Idle"}}) {
    Body->SetInt("EquipType", type);
    Heard.clear();
    Body->CrossFade(int(engine::HashOf(state)), 0.15f, 1);
    Wait([&] { return !Heard.empty() && Heard.back() == "weapon:reload_end"; });
    EXPECT_EQ(Heard, whole);
    RunFor(0.5f);
    EXPECT_EQ(Playing(1), hold);
    // Half a second after the end nothing may have been said twice, though the state has been left
    // by now.
    EXPECT_EQ(Heard, whole);
  }
  // A cancelled one is left, says no more, and starts anew.
  Heard.clear();
  Body->CrossFade("Reload", 0.15f, 1);
  RunFor(1);
  // After one second the old magazine is out and the new one taken, but not yet put in. From here
  // on the reload must stay silent, or a cancelled one would still load.
  Body->SetBool("ExitReloadLock", false);
  RunFor(3);
  EXPECT_EQ(Heard, (Lines{"weapon:reload_start", "weapon:reload_dump", "weapon:reload_take"}));
  Heard.clear();
  Body->CrossFade("Reload", 0.15f, 1);
  RunFor(1);
  Body->Self()->SetActive(false);  // interrupted by deactivation, it still ends
  Frame::Run(10);
  Body->Self()->SetActive(true);
  RunFor(3);
  // The signals that were still due come too, and each comes once; otherwise whoever waits for
  // reload_end would wait for good.
  EXPECT_EQ(Heard, whole);

  Body->SetInt("EquipType", 3);
  for (int type : {0, 1}) {
    Heard.clear();
    Body->SetInt("ThrowType", type);
    Body->SetTrigger("Throw");
    // The throw has to be heard within half a second of the trigger, then once and no more, for
    // both types.
    float seconds = Wait([&] { return !Heard.empty(); });
    EXPECT_LT(seconds, 0.5f);
    RunFor(2);
    EXPECT_EQ(Heard, Lines{"weapon:throw"});
    EXPECT_EQ(Playing(1), "Throwing.Idle");
  }
}

TEST_P(Soldier, HoldsWhatHeIsGiven) {
  Body->SetBool("IsEquiped", true);
  struct Case {
    const char* State;
    int EquipType;
    const char* Hold;
  };
  // Drawing ends in the hold of the given type, with type 0 falling back to the primary one.
  // Holstering ends in None, whatever the type. A hold that is played directly stays, even when
  // the type says otherwise: Primary.Idle with type 1 remains Primary.Idle.
  for (auto [state, type, hold] : {Case{"equip_back", 2, "Primary.Idle"},
                                   {"equip_back", 0, "Primary.Idle"},
                                   {"equip_hip", 1, "Sidearm.Idle"},
                                   {"equip_hip", 3, "Throwing.Idle"},
                                   {"equip_hip_throw", 3, "Throwing.Idle"},
                                   {"equip_outside", 2, "Primary.Idle"},
                                   {"holster_back", 2, "None"},
                                   {"holster_hip", 1, "None"},
                                   {"holster_hip_throw", 3, "None"},
                                   {"holster_outside", 2, "None"},
                                   {"None", 2, "None"},
                                   {"Weapon.Primary.Idle", 1, "Primary.Idle"},
                                   {"Weapon.Sidearm.Idle", 2, "Sidearm.Idle"}}) {
    Body->SetInt("EquipType", type);
    // Full names are set at once, short ones are faded to, as both ways occur.
    if (std::string_view(state).starts_with("Weapon.")) Body->Play(state, 1);
    else Body->CrossFade(state, 0.25f, 1);
    RunFor(3);
    EXPECT_EQ(Playing(1), hold) << state;
  }
}

TEST_P(Soldier, HasHisLayers) {
  EXPECT_EQ(Body->FindLayer("Weapon"), 1);
  EXPECT_GT(Body->LayerCount(), 4);
  for (int i = 0; i < Body->LayerCount(); ++i) EXPECT_EQ(Body->LayerWeight(i), 1);
  // Shots restart their kick; blows and taunts pass by themselves and leave the body alone.
  for (auto [state, layer, fade] :
       {std::tuple{"Recoil Rifle", 2, 0.05f}, {"Taunt1", 3, 0.4f}, {"Taunt2", 3, 0.4f}, {"Hit", -1, 0.2f}}) {
    // The second and third fade reach a state that is already playing and must start it again.
    for (int i = 0; i < 3; ++i) {
      Body->CrossFade(state, fade, layer);
      RunFor(0.1f);
    }
    int on = layer < 0 ? 4 : layer;
    EXPECT_EQ(Playing(on), state);
    // Waits until the layer has come to rest in a state without samples, which is how it leaves
    // the body to the layers below.
    Wait([&] { return !Body->InTransition(on) && Body->CurrentState(on).State->Samples.empty(); });
  }
  Body->CrossFade("Idle", 0.25f);  // without a layer it is the base's
  EXPECT_TRUE(Body->InTransition(0));
}

TEST_P(Soldier, PlaysHisPartInCutScenes) {
  // The texts that each scene has to say, in this order and with this spelling. Upper and lower
  // case count: the reader of events tells "End" from "end".
  const std::vector<std::pair<const char*, Lines>> scenes{
      {"KickCut", {"Action"}},
      {"JumpCut", {"end"}},
      {"C4Cut", {"Take", "Place", "End"}},
      {"OpenCaseWait", {}},
      {"OpenCase", {"TakeKnife", "lock_1", "lock_2", "open_start", "end"}},
      {"OpenBag", {"StartOpen", "Get", "End"}},
      {"WendingAction", {"Coin", "Rotate", "WendingStart"}},
      {"WendingTake", {"Take", "Open"}},
      {"CharmUp", {"Up"}},
      {"CharmTake", {"Take", "End"}},
      {"OpenCage", {}},
      {"TakeDogCut", {}},
      {"DropWeapon", {"Drop"}},
      {"TakeWeaponFromCase", {"Take", "End"}},
      {"PickUpWeaponFromFloor", {"take", "observe", "end"}},
      {"Car_Sit", {}},
      {"Car_Out", {"OpenDoor", "OutEnd"}},
      {"Moto_Enter", {}},
      {"Moto_Idle", {}},
      {"Moto_Exit", {}},
      {"Burning", {"End"}},
      {"Dead", {}},
      {"idle_fallback", {}}};
  // These scenes carry him more than 0.3 m from where he stood; all others must leave him in
  // place.
  const std::set<std::string> moving{"KickCut", "JumpCut", "Car_Out", "Moto_Enter", "Moto_Exit"};
  Body->SetBool("LookOut", true);  // a cut scene isn't left for anything but code's own fades
  for (const auto& [state, texts] : scenes) {
    SCOPED_TRACE(state);
    Heard.clear();
    // Every scene starts from the origin, so that the distance is its own and not the sum of those
    // before.
    Body->Self()->SetPosition({});
    Body->CrossFade(state, 0.2f, 0);
    float farthest = 0;
    for (int i = 0; i < 250; ++i) {
      Frame::Run();
      farthest = std::max(farthest, Body->Self()->Position().Length());
    }
    // Texts that the table doesn't list for this scene are dropped. What is compared is the order
    // and number of the listed ones.
    std::erase_if(Heard,
                  [&](const std::string& text) { return std::find(texts.begin(), texts.end(), text) == texts.end(); });
    EXPECT_EQ(Heard, texts);
    EXPECT_EQ(farthest > 0.3f, moving.contains(state));
    // LookOut has been on all the time, and still he is in the scene after 250 frames.
    EXPECT_TRUE(Playing().starts_with("Cut."));
  }
  Body->CrossFade("PickUpIdle", 0.1f, 3);
  Body->SetBool("LookOut", false);
  Body->CrossFade("Idle", 0.25f, 0);
  RunFor(1);

  // The trigger lays him down and IsLying keeps him there; clearing it must bring him up again.
  Body->SetTrigger("EnterLying");
  Body->SetBool("IsLying", true);
  RunFor(1.5f);
  EXPECT_EQ(Playing(), "Lying");
  Body->ResetTrigger("EnterLying");
  Body->SetBool("IsLying", false);
  RunFor(1.5f);
  // Stricter than Playing, which would say "Idle" while he is still getting up.
  EXPECT_TRUE(Body->CurrentState(0).Is("Idle") && !Body->InTransition(0));
  Body->SetBool("WeaponPreview", true);
  RunFor(1);
  EXPECT_EQ(Playing(), "WeaponPreview");
  Body->SetBool("WeaponPreview", false);
  RunFor(1);
  EXPECT_EQ(Playing(), "Idle");
}

TEST(SoldierClips, SayHowLongTheyAre) {
  auto* reload = Assets::Load<engine::AnimationClip>("soldier:Reload");
  ASSERT_TRUE(reload);
  EXPECT_NEAR(reload->Length, 2.2f, 0.01f);
  // Loading it again gives the same clip, not a copy.
  EXPECT_EQ(Assets::Load<engine::AnimationClip>("soldier:Reload"), reload);
  // Made before the misspelt name is loaded, for the message comes during the load.
  LogCatcher log;
  EXPECT_FALSE(Assets::Load<engine::AnimationClip>("soldier:Relaod"));
  EXPECT_TRUE(log.Has("it has no clip \"Relaod\""));
}

// Whatever is asked of him in whatever order, no bone swings round from one frame to the next, and his bones are where
// the poses say.
TEST(SoldierPoses, NeverJump) {
  Scenes::Open("{}");
  const Object* model = Assets::Load<Object>("models/soldier");
  ASSERT_TRUE(model);
  Object* body = Object::Instantiate(model);
  auto* animator = body->Add<Animator>();
  animator->Controller = Assets::Load<AnimatorController>("animators/soldier");
  animator->SetBool("IsEquiped", true);
  std::vector<std::pair<Object*, Quat>> bones;
  for (const std::string& name : animator->Controller->Rig.Bones) bones.emplace_back(body->FindDeep(name), Quat());
  // Makes sure that the loop below has bones to look at; with an empty rig it would pass without
  // checking one.
  ASSERT_GT(bones.size(), 30u);

  const char* flags[] = {"IsMove", "LookOut", "CoverMode", "IsStopping"};
  const std::tuple<const char*, float, int> fades[] = {{"Reload", 0.15f, 1},
                                                       {"Primary.Idle", 0.25f, 1},
                                                       {"Recoil Rifle", 0.05f, 2},
                                                       {"Taunt1", 0.4f, 3},
                                                       {"Hit", 0.2f, 4}};
  for (int frame = 0; frame < 20000; ++frame) {
    // One frame in twelve, on average, sets a flag anew. The upper bound isn't reached, so 0 to 4
    // covers the four flags and 0 to 2 gives off or on.
    if (Random::Range(0, 12) == 0) animator->SetBool(flags[Random::Range(0, 4)], Random::Range(0, 2));
    if (Random::Range(0, 50) == 0) animator->SetInt("CoverPose", Random::Range(0, 6));
    // A fade is drawn in every frame, but started in about one of fifty.
    if (auto [state, fade, layer] = fades[Random::Range(0, 5)]; Random::Range(0, 50) == 0)
      animator->CrossFade(state, fade, layer);
    Frame::Run();
    for (auto& [bone, last] : bones) {
      // Measured against the parent bone, so that a turn of the hips isn't counted again in each
      // bone above them.
      float turn = Angle(last, bone->LocalRotation());
      last = bone->LocalRotation();
      // The remembered rotations start as identity, so the first frames would show a jump that
      // isn't one.
      ASSERT_TRUE(frame < 5 || turn < 50)
          << bone->Name << " turned by " << turn << " degrees in frame " << frame << ", from "
          << animator->CurrentState(0).State->Name << " and " << animator->CurrentState(1).State->Name;
    }
  }

  // Behind a wall of a metre he can't be seen; looking out, he sees over it.
  for (const char* pose : {"Cover.SitLeft", "Cover.SitRight"}) {
    animator->SetBool("CoverMode", true);
    animator->SetInt("CoverPose", pose == std::string_view("Cover.SitLeft") ? 4 : 5);
    // The random run leaves these flags in any state; he has to sit still before his height is
    // measured.
    for (const char* flag : {"IsMove", "IsStopping", "LookOut"}) animator->SetBool(flag, false);
    RunFor(2);
    // Heights are in metres: 0.85 leaves room for the top of his head below a wall of 1 m, and 1.1
    // puts his eyes above it.
    EXPECT_LT(body->FindDeep("head")->Position().y, 0.85f);
    animator->SetBool("LookOut", true);
    RunFor(1);
    EXPECT_GT(body->FindDeep("head")->Position().y, 1.1f);
    EXPECT_LT(Angle(body->FindDeep("weaponR")->Forward(), body->FindDeep("aim")->Forward()), 3)
        << "the rifle doesn't lie along what is aimed";
  }
}

// Gives names such as With/Soldier.ReloadsAndThrows/Clips, so that one can see from a failure
// which of the two soldiers it was.
INSTANTIATE_TEST_SUITE_P(With, Soldier, testing::Bool(),
                         [](const auto& info) { return info.param ? "Clips" : "StatesAlone"; });

}  // namespace
