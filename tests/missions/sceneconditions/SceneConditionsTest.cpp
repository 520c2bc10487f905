/*
 * Opens one component at a time in a tiny scene and checks which of its events fire for a given
 * level number, mission, purchase or stored flag. Open writes the scene, with events that call
 * Notes, and returns the signs noted in the first two frames. Noted fetches what came later, and
 * It and IsMet look at the component itself. What is stored outlives the scenes, so within a test
 * the order of the Open calls matters.
 */
#include "core/startup/AppContext.h"
#include "items/ownership/PurchasesManager.h"
#include "missions/campaign/LocationsService.h"
#include "missions/sceneconditions/OwnershipConditions.h"
#include "missions/sceneconditions/StartCalls.h"
#include "tests/StartUp.h"

namespace {

class Notes : public Component {
 public:
  // Static, so that it outlives the scene and can be read without finding the object.
  static inline std::string Taken;
  void Note(std::string_view word) { Taken += word; }
  static void Describe(Type<Notes>& type) { type.Operation("Note", &Notes::Note); }
};

struct SceneConditionsTest : testing::Test {
  void SetUp() override {
    Types::Add<Notes>();
    Play("MainMenu");
  }
  // In its fields, YES and NO stand for events that note + and -. Gives what was noted in its first frames.
  static std::string Open(std::string_view type, std::string fields) {
    // Replaces the first YES and the first NO, so a component can have one event of each. The
    // inserted text contains neither word in capitals, so the second search can't hit what the
    // first has put in.
    for (auto [word, sign] : {std::pair<std::string_view, char>{"YES", '+'}, {"NO", '-'}})
      if (const size_t at = fields.find(word); at != std::string::npos)
        fields.replace(at, word.size(), format(R"([ {{ "target": "/Notes", "call": "Note", "value": "{}" }} ])", sign));
    // Emptied before the scene is opened, because events may fire during the opening itself.
    Notes::Taken.clear();
    Scenes::Open(format(R"({{ "objects": [ {{ "name": "Notes", "components": [ {{ "type": "Notes" }} ] }},
        {{ "name": "Thing" }}, {{ "name": "It", "components": [ {{ "type": "{}", {} }} ] }} ] }})",
                        type, fields));
    Frame::Run(2);
    return Noted();
  }
  // Reading also empties, so two calls never return the same note twice.
  static std::string Noted() { return std::exchange(Notes::Taken, ""); }
  static Object* It() { return Scenes::FindObject("/It"); }
  static bool IsMet() { return It()->Get<ICondition>()->IsComplete(); }
  static auto& Owned() { return *AppContext::Instance->Purchases; }
};

TEST_F(SceneConditionsTest, ByTheLevelsNumber) {
  struct {
    // One part per level, each closed by a comma: ",+,,," means silent at 1, noted at 2, silent at
    // 3 and 4.
    const char *Type, *Fields, *AtLevels;  // 1 to 4
  } const cases[] = {
      {"CallWhenLevelIndex", R"("LevelIndex": 2, "Event": YES)", ",+,,,"},
      {"CallWhenLevelIndex", R"("LevelIndex": 2, "AndNextLevels": true, "Event": YES)", ",+,+,+,"},
      {"CallWhenLevelIndexOnce", R"("Key": "a", "LevelIndex": 2, "AndNextLevels": true, "Event": YES)", ",+,,,"},
      {"CallWhenLevelIndexOnce", R"("Key": "a", "LevelIndex": 4, "Event": YES)", ",,,,"},
      {"CallWhenLevelIndexOnce", R"("Key": "b", "LevelIndex": 4, "Event": YES)", ",,,+,"},
      {"EnableLevelRange", R"("EnableEvent": YES, "DeactiveEvent": NO)", "+,+,-,-,"},
      {"EnableOnLevelIndex", R"("LevelIndex": 3, "Target": "/Thing", "EnableEvent": YES, "DeactiveEvent": NO)",
       "-,-,+,-,"}};
  // The order of the rows counts. The third uses up key "a" at level 2, so the fourth stays silent
  // even at its own level 4, while the fifth, alike but with key "b", fires there.
  for (const auto& each : cases) {
    std::string noted;
    for (int level = 1; level <= 4; ++level) {
      LocationsService::SetGlobalLevelIndex(level);
      noted += Open(each.Type, each.Fields) + ",";
    }
    EXPECT_EQ(noted, each.AtLevels) << each.Type << each.Fields;
  }
  // The last round ran at level 4, but the target belongs to level 3, so it is off.
  EXPECT_FALSE(Scenes::FindObject("/Thing")->Active());
  Open("EnableOnPlayerLevel", R"("MinLevel": 5)");
  EXPECT_FALSE(It()->Active());
}

TEST_F(SceneConditionsTest, ByMissions) {
  const std::string events = R"("CompleteEvent": YES, "UnCompleteEvent": NO, )", yard = R"("campaign/yard-main")";
  LocationSO* location = nullptr;
  // Progress is made in the default mission while the components name campaign/yard-main; the test
  // works as long as the two are the same.
  MissionSO* mission = LocationsService::GetDefaultMission(location);
  // An empty list counts as complete.
  EXPECT_EQ(Open("EnableIsMissionsComplete", events + R"("Missions": [])"), "+");
  EXPECT_EQ(Open("EnableIsMissionsComplete", events + R"("Missions": [)" + yard + "]"), "-");

  Open("Condition_IsMissionComplete", R"("LevelIndex": 1, "Mission": )" + yard);
  int told = 0;
  It()->Get<ICondition>()->ConditionEvent.Add(nullptr, [&](ICondition*) { ++told; });
  // The event alone must not be believed: nothing is complete yet, so the condition stays silent
  // and unmet.
  LocationsService::MissionLevelChangedEvent.Raise(mission, 0);
  EXPECT_TRUE(told == 0 && !IsMet());
  LocationsService::SetMissionLevelComplete(location, mission, 1, true);
  EXPECT_TRUE(told > 0 && IsMet());

  EXPECT_EQ(Open("EnableIsMissionComplete", events + R"("LevelIndex": 1, "Mission": )" + yard), "+");
  // Without a LevelIndex the whole mission is asked for, and one finished level is not enough.
  EXPECT_EQ(Open("EnableIsMissionComplete", events + R"("Mission": )" + yard), "-");
  LocationsService::CompleteAllMissionLevels(location, mission);
  EXPECT_FALSE(IsMet()) << "it looks only once";
}

TEST_F(SceneConditionsTest, WatchersFollowTheirKeyAlsoWhileSwitchedOff) {
  const std::string events = R"("ActivateEvent": YES, "DeactivateEvent": NO, )",
                    item = R"("Item": "items/charms/charm-tags")";
  struct {
    const char* Type;
    std::string Fields;
    // Each part ends with a comma. "+1M" reads: the activating event, then PurchacedEvent with
    // true, then the condition is met. The first part joins what was noted on opening with the
    // purchase of "Other", which must add nothing.
    const char* Noted;  // at first, bought, sold; and with M what is met
  } const cases[] = {{"EnableIfPurchased", R"("Key": "Charm_Tags")", "-,+1,-0,"},
                     {"EnableIfPurchasedItem", item, "-,+1M,-0,"},
                     {"EnableIfPurchasedItem", item + R"(, "InverseIsComplete": true)", "-M,+1,-0M,"},
                     {"EnableIfNotPurchasedItem", item, "+M,-1,+0M,"},
                     {"EnableIfNotPurchasedItem", item + R"(, "AutoInit": false)", ",,,"}};
  for (const auto& each : cases) {
    std::string noted = Open(each.Type, events + each.Fields);
    auto look = [&] { noted += Noted() + (It()->Get<ICondition>() && IsMet() ? "M," : ","); };
    auto* watcher = It()->Get<PurchaseWatcher>();
    watcher->PurchacedEvent.Add(nullptr, [](bool owned) { Notes::Taken += owned ? "1" : "0"; });
    // Switched off before the first purchase, so all that follows is heard by an inactive object.
    It()->SetActive(false);
    Owned().Buy("Other");
    look();
    watcher->Buy();
    look();
    // Also leaves the item unowned for the next row, which expects to begin that way.
    watcher->DeleteBuy();
    look();
    EXPECT_EQ(noted, each.Noted) << each.Type;
  }
}

TEST_F(SceneConditionsTest, WhatHeLacksIsACondition) {
  Open("Condition_IfNotPurchasedItem", R"("Item": "items/charms/charm-tags")");
  int told = 0;
  It()->Get<ICondition>()->ConditionEvent.Add(nullptr, [&](ICondition*) { ++told; });
  EXPECT_TRUE(IsMet());
  Owned().Buy("Charm_Star");
  Owned().Buy("Charm_Tags");
  // The star is another item and must not raise the event; the tags raise it once and end the
  // condition.
  EXPECT_TRUE(told == 1 && !IsMet());
  // No item is given, and then the condition is not met. The field is there because Open writes a
  // comma after the type, which must not be left without a member.
  Open("Condition_IfNotPurchasedItem", R"("enabled": true)");
  EXPECT_FALSE(IsMet());
}

TEST_F(SceneConditionsTest, FlagsOutliveTheSceneWhateverTheirLetterCase) {
  const std::string events = R"("ActivateEvent": YES, "DeactivateEvent": NO, )";
  EXPECT_EQ(Open("PreferenceActivator", events + R"("_key": "Door")"), "-");
  It()->Get<PreferenceActivator>()->SetTrigger();
  // The key is stored in lower case behind a prefix, so "Door" and "door" are one flag.
  EXPECT_EQ(Preferences::GetInt("activator_player_prefs_door"), 1);
  // With FireOnStart the event comes twice, once more than the set flag alone would cause.
  EXPECT_EQ(Open("PreferenceActivator", events + R"("_key": "door", "FireOnStart": true)"), "++");
  It()->Get<PreferenceActivator>()->ResetTrigger();
  EXPECT_EQ(Open("PreferenceActivator", events + R"("_key": "Door")"), "-");
}

TEST_F(SceneConditionsTest, ItIsTheFirstRunUntilThatIsStored) {
  const std::string fields = R"("Target": "/Thing", "Copy": true, "Parent": ".", "StartEvent": YES)";
  EXPECT_EQ(Open("OnFirstRunSpawner", fields + R"(, "AutoSetAsSpawned": false)"), "+");
  // Still the first run, because the call before was told not to store it. This one stores it, and
  // the third stays silent.
  EXPECT_EQ(Open("OnFirstRunSpawner", fields), "+");
  EXPECT_TRUE(It()->Find("Thing(Clone)"));
  EXPECT_EQ(Open("OnFirstRunSpawner", fields), "");
  EXPECT_FALSE(Scenes::FindObject("/Thing")->Active());
}

TEST_F(SceneConditionsTest, AVideoIsMissingUntilItIsFound) {
  RunFor(2);
  // The answer changes within the two frames of Open: first it is missing, then found, and both
  // events fire in that order.
  EXPECT_EQ(Open("EnableIsRewardExist", R"("ExistEvent": YES, "NotExistEvent": NO)"), "-+");
}

}  // namespace
