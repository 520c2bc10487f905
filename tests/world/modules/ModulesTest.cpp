/*
 * Checks a chain of modules both in play and while it is being authored: what modules hear of
 * their neighbours, and how a generator draws, joins, replaces and removes them. The fixture keeps
 * one chain that starts inactive. Templates from Segment are either laid under it by hand or
 * offered to the generator as prefabs. What laid modules hear is appended to Told, which Enter and
 * Complete return and empty, so an expectation covers what was told since the last reading.
 */
#include <gtest/gtest.h>

#include <set>

#include "characters/covers/WayPoint.h"
#include "engine/navigation/NavSurface.h"
#include "engine/scene/SceneFile.h"
#include "tests/World.h"
#include "world/modules/ModulesGenerator.h"

using namespace Brakkel::LevelGenerator;

namespace {

class Modules : public testing::Test {
 protected:
  void SetUp() override {
    // The chain is inactive so that a test can give it modules and a last playable index before it
    // starts. The search needs its true to find an inactive object.
    Scenes::Open(R"({ "objects": [ { "name": "Chain", "active": false, "at": [100, 0, 0],
      "components": [ { "type": "ModulesController" }, { "type": "ModulesGenerator", "Controller": "." } ] } ] })");
    Chain = Scenes::FindFirst<ModulesController>(true);
    Generator = Chain->Get<ModulesGenerator>();
    Generator->ModulesSet = static_cast<ModulesSetSO*>(Types::Of<ModulesSetSO>().Make());
  }

  // It is entered 1 m behind its root, and its entry point lies 2 m right of the way. It is 10 m long.
  static Module* Segment(std::string_view name, std::string_view turn = "Straight") {
    Problems problems("segment");
    // The exit connector is turned by this yaw, so whatever is joined to a "Right" segment is laid
    // 90 degrees round from it.
    int yaw = turn == "Right" ? 90 : turn == "Left" ? -90 : 0;
    // Doubled braces come out of format as single ones. The two plain pairs take the name of the
    // turn and the yaw.
    Value file = ReadJson(
        format(R"({{ "components": [ {{ "type": "Module", "Turn": "{}", "EnterConnector": "In", "ExitConnector": "Out",
        "ExitLink": "Out/Link", "EnterPoint": "Point" }} ], "objects": [
      {{ "name": "In", "at": [0, 0, -1] }}, {{ "name": "Point", "at": [2, 0, 3], "components": [ {{ "type": "WayPoint" }} ] }},
      {{ "name": "Out", "at": [0, 0, 9], "turn": [0, {}, 0], "objects": [ {{ "name": "Link", "components": [ {{ "type": "NavLink" }} ] }} ] }} ] }})",
               turn, yaw));
    return SceneFile::BuildTemplate(file, name, problems)->Get<Module>();
  }
  // One call makes one variation. Prefabs given together are variants of each other, those from
  // separate calls are not, and an empty list makes a variation with nothing to draw.
  void Offer(std::vector<Ref<Module>> prefabs) {
    auto* variation = static_cast<ModuleVariationSO*>(Types::Of<ModuleVariationSO>().Make());
    variation->Prefabs = std::move(prefabs);
    Generator->ModulesSet->Items.push_back(variation);
  }
  // A playing chain of modules "0", "1", ... that tells what they hear.
  void Lay(int count) {
    // The modules must hang under the chain before it is activated below. The second one turns
    // right, so a chain of two or more has a turn sum of 1. A count of 0 merely starts the chain.
    for (int i = 0; i < count; ++i) {
      Module* module = Object::Instantiate(Segment("Segment", i == 1 ? "Right" : "Straight"), Chain->Self());
      for (auto [event, name] : {std::pair{&module->EnterEvent, "enter"},
                                 {&module->LeftEvent, "left"},
                                 {&module->ObsoleteEvent, "obsolete"},
                                 {&module->PrevCompleted, "prev"},
                                 {&module->NextCompleted, "next"}})
        event->Add(nullptr, [this, i, what = name](Module*) { Told += format("{}{} ", what, i); });
    }
    Chain->AllModulesCompletedEvent.Add(nullptr, [this] { Told += "all "; });
    Chain->Self()->SetActive(true);
    Frame::Run();
  }
  Module* At(size_t index) { return Chain->Modules().at(index).Get(); }
  // The comma runs the entry first, so that its events are in Told before the exchange takes the
  // text and leaves it empty.
  std::string Enter(size_t index) { return At(index)->EnterPoint->Enter(nullptr), std::exchange(Told, {}); }
  std::string Complete(size_t index) { return At(index)->CallComplete(), std::exchange(Told, {}); }

  ModulesController* Chain = nullptr;
  ModulesGenerator* Generator = nullptr;
  std::string Told;
};

TEST_F(Modules, HearOfTheirNeighboursUpToTheLastPlayableOne) {
  Chain->SetLastPlayableModuleIndex(2);
  Lay(5);
  // The first module has nobody before it, so it hears on entry that its predecessor is done.
  EXPECT_EQ(Enter(0), "prev0 enter0 ");
  EXPECT_EQ(Complete(0), "prev1 ");
  EXPECT_EQ(Complete(0), "");
  EXPECT_EQ(Enter(1), "left0 enter1 ");
  // Entering 2 makes 0 obsolete, the module two places back.
  EXPECT_EQ(Enter(2), "left1 enter2 obsolete0 ");
  EXPECT_EQ(Enter(3), "left2 enter3 ");
  EXPECT_EQ(Complete(4), "next3 ");
  // Finishing the last playable module finishes the chain, though 1 and 3 were never completed.
  // Finishing 4, beyond it, did not.
  EXPECT_EQ(Complete(2), "prev3 next1 all ");
  Module* next = nullptr;
  EXPECT_TRUE(Chain->TryGetNextModule(At(1), next) && next == At(2));
  // The pointer still held module 2 from the line above, so this also checks that a refusal sets
  // it to null.
  EXPECT_FALSE(Chain->TryGetNextModule(At(2), next) || next);
  // An index past the end falls back to the last module, here 4.
  Chain->SetLastPlayableModuleIndex(7);
  EXPECT_EQ(Chain->GetLastPlayableModule(), At(4));
}

TEST_F(Modules, CloseRanksWhenOneLeaves) {
  Lay(3);
  Module* middle = At(1);
  EXPECT_EQ(Chain->TurnAccumulator(), 1);
  EXPECT_THROW(middle->LinkNextModule(middle), std::logic_error);
  Chain->Unregister(middle);
  // Leaving twice does no harm: the second call changes nothing.
  Chain->Unregister(middle);
  middle->CallComplete();
  EXPECT_EQ(Chain->TurnAccumulator(), 0);
  // Names stay as they were laid while At counts the closed ranks, so 0 now tells 2 directly. Had
  // the middle module's own completion reached a neighbour, that would stand in this text too.
  EXPECT_EQ(Complete(0), "prev0 prev2 ");
  // The listener removes the very module that is completing. The news for its neighbour and for
  // the chain must still go out.
  At(1)->CompletedEvent.Add(nullptr, [this](Module*) { Chain->RemoveLast(); });
  EXPECT_EQ(Complete(1), "next0 all ");
  EXPECT_EQ(Chain->Modules().size(), 1u);
}

TEST_F(Modules, AreDrawnWithinTheTurnBudgetAndJoinedConnectorOnConnector) {
  Offer({Segment("Straight")});
  Offer({Segment("Right", "Right")});
  Offer({Segment("Left", "Left")});
  Lay(0);
  std::set<int> turns;
  for (size_t i = 0; i < 30; ++i) {
    Module* module = Generator->GenerateNextNoRepeatLast();
    ASSERT_TRUE(module);
    // Left counts -1 and Right 1. Thirty draws have to stay within -1 and 1, and the set compared
    // below also demands that all three sums turn up.
    turns.insert(Chain->TurnAccumulator());
    if (i == 0) continue;
    Module* prev = module->PrevModule();
    EXPECT_NE(module->Self()->Name, prev->Self()->Name);
    EXPECT_LT(Distance(module->EnterConnector->Position(), prev->ExitConnector->Position()), 0.001f);
    EXPECT_LT(Distance(module->EnterConnector->Forward(), prev->ExitConnector->Forward()), 0.001f);
    // Seen from the exit, the next entry point lies at (2, 0, 4), as it is at z 3 and its
    // connector at z -1. The link takes over only the 2 m sideways.
    EXPECT_LT(Distance(prev->ExitLink->Self()->LocalPosition(), {2, 0, 0}), 0.001f);
  }
  EXPECT_EQ(turns, (std::set{-1, 0, 1}));
  EXPECT_EQ(At(0)->Self()->Position(), Chain->Self()->Position());

  LogCatcher log;
  // NoRepeat finds no prefab to its liking after thirty draws, but finds one again once the chain
  // is cleared below. Replace is reached because the first call gives null; it refuses since the
  // chain is playing.
  EXPECT_FALSE(Generator->GenerateNextNoRepeat() || Generator->Replace(At(0)));
  EXPECT_TRUE(log.Has("Next module not found (NoRepeat)") && log.Has("Replace only in edit mode"));
  At(0)->ExitConnector = nullptr;
  EXPECT_THROW(Generator->RebuildChain(), std::logic_error);
  Generator->Clear();
  EXPECT_TRUE(Generator->GenerateNextNoRepeat());
  EXPECT_EQ(Chain->Modules().size(), 1u);
}

TEST_F(Modules, AListenerMayClearTheChain) {
  Offer({Segment("Yard")});
  Chain->Self()->SetActive(true);
  Generator->GenerateNext(), Generator->GenerateNext();
  // The reference shows later whether the module still exists, which a bare pointer could not.
  const Ref<Module> first = At(0);
  Chain->ModuleCompleted.Add(nullptr, [&](Module*) { Generator->Clear(); });
  first->CallComplete();
  EXPECT_TRUE(first);  // whoever is told after that listener can still look at it
  EXPECT_TRUE(Chain->Modules().empty() && Chain->InitialModules().empty());
  // Clear empties both lists at once, but the objects themselves are gone only after a frame.
  Frame::Run();
  EXPECT_TRUE(Chain->Self()->Children().empty());
}

TEST_F(Modules, AnAuthorReplacesOneWithoutTurningThoseBehindIt) {
  Offer({Segment("Yard"), Segment("Shed")});
  Generator->GenerateNext(), Generator->GenerateNext();
  // The chain was never activated, so what is generated goes to the initial modules and the
  // playing list stays empty.
  EXPECT_TRUE(Chain->Modules().empty());
  auto first = [this] { return Chain->InitialModules().front(); };
  const std::string before = first()->Self()->Name;
  // Yard and Shed were offered as one variation, so there is exactly one other variant to change
  // to.
  ASSERT_TRUE(Generator->ReplaceVariant(first()));
  EXPECT_NE(first()->Self()->Name, before);

  Generator->ModulesSet->Items.clear();
  Offer({Segment("Bend", "Left")});
  Offer({});
  LogCatcher log;
  // Bend would turn the module behind the first one, and the other variation has no prefabs, so
  // nothing fits. The last module has none behind it and may become a Bend.
  EXPECT_FALSE(Generator->Replace(first()));
  EXPECT_TRUE(log.Has(" is empty") && log.Has("Replace prefab not found"));
  EXPECT_TRUE(Generator->Replace(Chain->InitialModules().back()));
  EXPECT_EQ(Chain->CalculateTurnAccumulator(), -1);
  Generator->RemoveLast();
  EXPECT_EQ(Chain->InitialModules().size(), 1u);
}

}  // namespace
