/*
 * Opens a scene with a way point that has a shelter and a ghost below it, then drives the shelter
 * by hand. The point takes the shelter as its own and hands on its enter and exit events. A change
 * of the point's type then takes the cover away.
 */
#include <gtest/gtest.h>

#include "characters/covers/Shelter.h"
#include "tests/World.h"

namespace {

TEST(WayPoint, AdoptsTheShelterBelowItAndPassesItsEventsOn) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Anna" }, { "name": "Point", "components": [ { "type": "WayPoint" } ], "objects": [
    { "name": "Cover", "active": false, "components": [ { "type": "Shelter" } ], "objects": [] },
    { "name": "Ghost", "components": [ { "type": "ShelterGhost" } ] } ] } ] })");
  auto* point = Scenes::FindFirst<WayPoint>();
  ASSERT_TRUE(point->HasShelter());
  Shelter& shelter = *point->ChildShelter;
  EXPECT_EQ(shelter.OwnerPoint, point);
  std::string told;
  point->EnterEvent.Add(point, [&](Object* actor) { told += "+" + actor->Name; });
  point->ExitEvent.Add(point, [&](Object* actor) { told += "-" + actor->Name; });
  shelter.OnEnter(Scenes::FindObject("Anna"));
  shelter.OnExit(Scenes::FindObject("Anna"));
  EXPECT_EQ(told, "+Anna-Anna");

  // The type is looked at on each question, so the shelter stops counting at once; the ghost is
  // looked for only after a frame has run.
  point->Type = WayPoint::PointType::Transitional;
  EXPECT_FALSE(point->HasShelter());
  EXPECT_FALSE(shelter.CanBlockDamage());  // there is nothing to hide behind
  Frame::Run();
  EXPECT_EQ(Scenes::FindObject("Ghost"), nullptr);
}

}  // namespace
