/*
 * Feeds small broken levels to CheckLevel and compares the problems it reports, then checks that a
 * stop's prop can be exchanged. Check puts up to three JSON fragments into a sound level, has it
 * examined and returns the messages collected meanwhile. The table pairs such fragments with the
 * start of the one message they must cause, including the line in the JSON text. CheckLevel has to
 * be hooked to SceneFile::Built before the first examination, or nothing would be reported.
 */
#include <gtest/gtest.h>

#include "engine/scene/SceneFile.h"
#include "missions/level/LevelCheck.h"
#include "tests/World.h"

namespace {

// What the check says of a level of one stop with one enemy, after changes to the shell, the stop and the enemy.
std::vector<std::string> Check(std::string_view shell, std::string_view stop, std::string_view enemy) {
  // Problems keeps a pointer to this local list, so the collecting has to be switched off again
  // before the function returns.
  std::vector<std::string> found;
  Problems::CollectInto(&found);
  Scenes::Examine(ReadJson(format(R"({{ "objects": [ {{ "components": [ {{ "type": "NavSurface" }} ] }},
    {{ "name": "Level", "template": "level/shell", "set": {{ "Stops": {{ "objects": [
      {{ "name": "Gate", "template": "stop/fight", "set": {{ "*Wave2:ConditionsController": {{ "Conditions": ["A"] }}, "*Wave2": {{ "objects": [
        {{ "name": "A", "template": "enemy/yard/rifleman", "set": {{ {2} }} }} ] }} {1} }} }} ] }} {0} }} }} ] }})",
                                  shell, stop, enemy)),
                  "level.json");
  Problems::CollectInto(nullptr);
  return found;
}

TEST(LevelCheck, RefusesWhatCannotBePlayedWithFileAndLine) {
  Scenes::Open("{}");
  SceneFile::Built.Add(nullptr, &CheckLevel);
  // The unchanged level has to pass without a word; otherwise a problem found below couldn't be
  // put down to its fragment.
  EXPECT_EQ(Check("", "", ""), std::vector<std::string>());
  struct Case {
    // Start is the message without the file name and without its end: the line, the path of the
    // object and the first words of the complaint.
    const char *Shell, *Stop, *Enemy, *Start;
  };
  // Puts a second rifleman, B, into the first wave and a scope point on the stop. Two cases share
  // it: A alone is refused for coming at once, and A with a delay and a move to B's place upon B
  // is refused for taking that place.
  constexpr const char* ScopeAndB =
      R"(, "": { "components": [ { "type": "ScopePointController" } ] }, "Wave1:ConditionsController": { "Conditions": ["B"] },
         "Wave1": { "objects": [ { "name": "B", "template": "enemy/yard/rifleman" } ] })";
  for (
      Case each : {
          // Some cases build on each other to reach a later rule. A CutPoint_BarrierJump with a
          // shelter but no animation is refused for playing "", and once it has JumpCut and the
          // event "End" it is refused for waiting for ever. Slots are counted from 0: Main passes
          // as slot 0, and Throwable1 is the wrong one in slot 1.
          Case{R"(, "Player": { "tag": "Hero" })", "", "", "2: /Level/Player is the player: his tag"},
          {R"(, "Player:PlayerHumanoid": { "SetupFactionData": "factions/raiders" })", "", "",
           "2: /Level/Player is the player: his SetupFactionData"},
          {R"(, "Player:PlayerEquipmentLoader": { "SlotsConfig": [ { "SlotType": "Main" }, { "SlotType": "Throwable1" } ] })",
           "", "", "2: /Level/Player has the wrong SlotType in slot 1"},
          {R"(, "Time": { "objects": [ { "name": "Late", "template": "stop/fight" } ] })", "", "",
           "4: /Level/Time/Late is a stop outside the route"},
          {"", R"(, "Prop": { "components": [ { "type": "SelectableAttackTarget", "Tag": 0 } ] })", "",
           "3: /Level/Stops/Gate/Prop has a target with Tag 0"},
          {"", R"(, "Cover/Shelter:Shelter": { "Type": "Empty" })", "", "3: /Level/Stops/Gate/Cover/Shelter is Empty"},
          {"", R"(, ":Module": { "EnterPoint": null })", "", "3: /Level/Stops/Gate has no EnterPoint"},
          {"", R"(, "Wave2:ConditionsController": { "Conditions": [] })", "",
           "4: /Level/Stops/Gate/Wave2/A is in no wave's Conditions"},
          {"", R"(, "Wave1:ConditionsController": { "Conditions": ["../Prop"] })", "",
           "3: /Level/Stops/Gate/Prop is among Conditions, but is no condition"},
          {"", R"(, "Wave2": { "active": true })", "", "3: /Level/Stops/Gate/Wave2 starts switched on"},
          {"",
           R"(, "Wave2:ConditionsController": { "OnComplete": [ { "target": "../Prop", "call": "SetActive", "value": false } ] })",
           "", "3: /Level/Stops/Gate/Wave2 doesn't lead to Wave3"},
          {"", "", R"("": { "active": false })", "4: /Level/Stops/Gate/Wave2/A is switched off"},
          {"", "", R"("Bot:HumanoidBot": { "SetupFaction": "factions/guard" })",
           "4: /Level/Stops/Gate/Wave2/A/Bot is of faction 0"},
          {"", "", R"("Bot/States:HumanoidBotCombatModule": { "AutoFindEnemy": false })",
           "4: /Level/Stops/Gate/Wave2/A/Bot has AutoFindEnemy off"},
          {"", "", R"("Bot/States:HumanoidBotCombatModule": { "ShootDuration": 0 })",
           "4: /Level/Stops/Gate/Wave2/A/Bot has a ShootDuration of 0"},
          {"", "",
           R"("Bot:HBotHandler": { "DefaultEquipment": { "PrimaryWeaponData": "items/weapons/heron" }, "UseDefaultEquipment": true })",
           "4: /Level/Stops/Gate/Wave2/A/Bot carries a weapon of the catalogue"},
          {"", R"(, "Prop": { "template": "props/target" }, "Prop:ShootTarget": { "DeadEventPhysics": [] })", "",
           "4: /Level/Stops/Gate/Prop/Target would keep the player's aim"},
          {"",
           R"(, "Prop": { "template": "props/truck-explosive" }, "Prop/Whole": { "components": [ { "type": "BoxCollider" } ] })",
           "", "4: /Level/Stops/Gate/Prop/Whole has a collider without a Hitbox"},
          {"",
           R"(, "Prop": { "components": [ { "type": "ShootTarget" } ] }, "Wave1:ConditionsController": { "Conditions": ["../Prop"] })",
           "", "3: /Level/Stops/Gate/Prop must be shot, but has no SelectableAttackTarget"},
          {"", R"(, "Prop": { "components": [ { "type": "ThrowGrenadeTutorial" } ] })", "",
           "3: /Level/Stops/Gate/Prop has no Player"},
          {"", R"(, "Prop": { "components": [ { "type": "CutPoint_Kick" } ] })", "",
           "3: /Level/Stops/Gate/Prop has no GetShelter"},
          {"",
           R"(, "Prop": { "components": [ { "type": "CutPoint_BarrierJump", "GetShelter": "../Cover/Shelter" } ] })",
           "", "3: /Level/Stops/Gate/Prop plays \"\", which is no state"},
          {"",
           R"(, "Prop": { "components": [ { "type": "CutPoint_BarrierJump", "GetShelter": "../Cover/Shelter", "JumpAnimation": "JumpCut", "EndAnimationEvent": "End" } ] })",
           "", "3: /Level/Stops/Gate/Prop would wait for ever"},
          {"",
           R"(, "Prop": { "components": [ { "type": "CutPoint_PickUpWeaponFromFloor", "_takeAnimation": "Car_Out" } ] })",
           "", "3: /Level/Stops/Gate/Prop would wait for ever"},
          {"", R"(, "Prop": { "components": [ { "type": "PlayablesTagReceiver" },
             { "type": "TimelineDirector", "Timeline": "timelines/takedown", "Bindings": [ { "Track": "Tags", "Target": ".." } ] },
             { "type": "CutPoint_KillByHand", "GetShelter": "../Cover/Shelter", "Director": ".", "DirectorTagReceiver": "." } ] })",
           "", "3: /Level/Stops/Gate/Prop would wait for ever"},
          {"", ScopeAndB, "", "4: /Level/Stops/Gate/Wave2/A comes at once to where one of the wave before"},
          {"", ScopeAndB,
           R"(":EnemyPost": { "Delay": 4, "Moves": [ { "To": "../../Wave1/B", "Upon": "../../Wave1/B" } ] })",
           "4: /Level/Stops/Gate/Wave2/A takes the place where his comrade"},
      }) {
    std::vector<std::string> found = Check(each.Shell, each.Stop, each.Enemy);
    // Exactly one problem is allowed, so a fragment that also breaks a second rule fails the test
    // even if the wanted message is among the two.
    EXPECT_TRUE(found.size() == 1 && found[0].starts_with(format("level.json:{}", each.Start)))
        << each.Start << "\n"
        << testing::PrintToString(found);
  }
}

TEST(FightStop, TakesAnotherPropInThePlaceOfItsSandbags) {
  // B replaces the template of its Prop and also sets something inside the new one. The path
  // Prop/Sun can be found only after the exchange, so this covers the order in which the settings
  // are applied.
  Scenes::Open(R"({ "objects": [ { "name": "A", "template": "stop/fight" },
    { "name": "B", "template": "stop/fight", "set": { "Prop": { "template": "yard/evening" }, "Prop/Sun": { "active": false } } } ] })");
  // Equal counts show that the new prop replaced the old one instead of being added beside it, and
  // equal positions that it took over the old one's place.
  EXPECT_EQ(Scenes::FindObject("/B")->Children().size(), Scenes::FindObject("/A")->Children().size());
  EXPECT_EQ(Scenes::FindObject("/B/Prop")->Position(), Scenes::FindObject("/A/Prop")->Position());
  // Asserted first, because the next line goes through the pointer.
  ASSERT_TRUE(Scenes::FindObject("/B/Prop/Sun"));
  EXPECT_FALSE(Scenes::FindObject("/B/Prop/Sun")->Active());
}

}  // namespace
