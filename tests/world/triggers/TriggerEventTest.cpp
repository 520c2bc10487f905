/*
 * Moves bodies in and out of a trigger box and compares what the two trigger components tell with
 * an expected string. Each test collects the calls of the listeners in one string, so both their
 * number and their order are checked. A short run after each move gives physics the time to notice
 * it. One component only tells that something came or left, the other also hands over the
 * collider.
 */
#include <gtest/gtest.h>

#include "engine/physics/Collider.h"
#include "tests/World.h"
#include "world/triggers/TriggerEvent.h"

TEST(TriggerEvent, TellsOfTheBodiesThatItIsSetFor) {
  // Three visits are made, by Dog, Leg and Leg again, and a plus is an entry and a minus an exit.
  // With an empty tag or without tracking no exit is told. With the tag Player, Dog is passed over
  // and Leg counts through its parent He, although He is not the root. Once leaves just the first
  // entry, with its exit if that is tracked.
  for (auto [fields, wanted] : {std::pair{R"("TargetTag": "")", "+++"},
                                {R"("Once": true)", "+"},
                                {R"("TargetTag": "Player")", "+-+-"},
                                {R"("TargetTag": "Player", "Once": true)", "+-"},
                                {R"("TargetTag": "Player", "TargetTrack": false)", "++"}}) {
    Scenes::Open(format(R"({{ "objects": [
      {{ "name": "Gate", "components": [ {{ "type": "BoxCollider", "Trigger": true }}, {{ "type": "TriggerEvent", {} }} ] }},
      {{ "name": "Dog", "at": [5, 0, 0], "components": [ {{ "type": "SphereCollider" }}, {{ "type": "Rigidbody", "Kinematic": true }} ] }},
      {{ "name": "Level", "objects": [ {{ "name": "He", "tag": "Player", "objects": [
        {{ "name": "Leg", "at": [9, 0, 0], "components": [ {{ "type": "SphereCollider" }}, {{ "type": "Rigidbody", "Kinematic": true }} ] }} ] }} ] }} ] }})",
                        fields));
    std::string told;
    Scenes::FindFirst<TriggerEvent>()->EnterEvent.Add(nullptr, [&] { told += "+"; });
    Scenes::FindFirst<TriggerEvent>()->ExitEvent.Add(nullptr, [&] { told += "-"; });
    for (const char* name : {"Dog", "Leg", "Leg"})
      for (float x : {0.f, 7.f}) {
        Scenes::FindObject(name)->SetPosition({x, 0, 0});
        RunFor(0.1f);
      }
    EXPECT_EQ(told, wanted) << fields;
  }
}

TEST(TriggerCollider, NamesWhoCameAndTracksOneAtATime) {
  // With an empty tag Dog is tracked first, so Leg's coming and going meanwhile is not told, and
  // Leg counts only when it enters after Dog has left. Without tracking each entry is told and no
  // exit. In the last case Leg's own tag is compared instead of that of its root He, and nothing
  // matches.
  for (auto [fields, wanted] : {std::pair{R"("TargetTag": "")", "+Dog -Dog +Leg "},
                                {R"("Once": true)", "+Dog -Dog "},
                                {R"("TargetTrack": false)", "+Dog +Leg +Leg "},
                                {R"("TargetTag": "Player")", "+Leg -Leg +Leg "},
                                {R"("TargetTag": "Player", "CompareRootTag": false)", ""}}) {
    Scenes::Open(format(R"({{ "objects": [
      {{ "name": "Gate", "components": [ {{ "type": "BoxCollider", "Trigger": true }}, {{ "type": "TriggerCollider", {} }} ] }},
      {{ "name": "Dog", "at": [5, 0, 0], "components": [ {{ "type": "SphereCollider" }}, {{ "type": "Rigidbody", "Kinematic": true }} ] }},
      {{ "name": "He", "tag": "Player", "objects": [
        {{ "name": "Leg", "at": [9, 0, 0], "components": [ {{ "type": "SphereCollider" }}, {{ "type": "Rigidbody", "Kinematic": true }} ] }} ] }} ] }})",
                        fields));
    std::string told;
    auto* gate = Scenes::FindFirst<TriggerCollider>();
    gate->EnterEvent.Add(nullptr, [&](Collider* body) { told += "+" + body->Self()->Name + " "; });
    gate->ExitEvent.Add(nullptr, [&](Collider* body) { told += "-" + body->Self()->Name + " "; });
    // The visits overlap on purpose of the check: Leg comes and goes while Dog is inside, then
    // returns when Dog is gone.
    for (auto [name, x] : {std::pair{"Dog", 0.f}, {"Leg", 0.f}, {"Leg", 9.f}, {"Dog", 5.f}, {"Leg", 0.f}}) {
      Scenes::FindObject(name)->SetPosition({x, 0, 0});
      RunFor(0.1f);
    }
    EXPECT_EQ(told, wanted) << fields;
  }
}

TEST(TriggerEvent, WhoIsSwitchedOffInsideLetsTheNextOneIn) {
  Scenes::Open(R"({ "objects": [
    { "name": "Gate", "components": [ { "type": "BoxCollider", "Trigger": true }, { "type": "TriggerEvent", "TargetTag": "Player" }, { "type": "TriggerCollider" } ] },
    { "name": "First", "tag": "Player", "components": [ { "type": "SphereCollider" }, { "type": "Rigidbody", "Kinematic": true } ] },
    { "name": "Next", "tag": "Player", "at": [9, 0, 0], "components": [ { "type": "SphereCollider" }, { "type": "Rigidbody", "Kinematic": true } ] } ] })");
  // The plus comes from TriggerEvent and the name from TriggerCollider, so each accepted entry
  // adds one of both.
  std::string told;
  Scenes::FindFirst<TriggerEvent>()->EnterEvent.Add(nullptr, [&] { told += "+"; });
  Scenes::FindFirst<TriggerCollider>()->EnterEvent.Add(nullptr, [&](Collider* body) { told += body->Self()->Name; });
  RunFor(0.1f);
  // First is switched off while it is inside and doesn't move out. Had it stayed tracked, the
  // entry of Next would be swallowed.
  Scenes::FindObject("First")->SetActive(false);
  RunFor(0.1f);
  Scenes::FindObject("Next")->SetPosition({});
  RunFor(0.1f);
  EXPECT_EQ(told, "+First+Next");

  // Next is moved away while it is off and comes back outside the box, so it must no longer count
  // as inside when First is switched on again at the centre.
  Scenes::FindObject("Next")->SetActive(false);
  RunFor(0.1f);
  Scenes::FindObject("Next")->SetPosition({9, 0, 0});
  Scenes::FindObject("Next")->SetActive(true);
  RunFor(0.1f);
  Scenes::FindObject("First")->SetActive(true);
  RunFor(0.1f);
  EXPECT_EQ(told, "+First+Next+First");
}
