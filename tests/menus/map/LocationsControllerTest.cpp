/*
 * Opens a menu scene three times over one campaign, to see that a finished location opens the
 * next, that this is announced once, and that a later choice of location outlasts a reload.
 */
#include "menus/map/LocationsController.h"

#include <gtest/gtest.h>

#include "tests/missions/Campaign.h"

TEST(LocationsController, AnnouncesAnOpenedLocationOnceAndLandsOnIt) {
  Campaign campaign;
  campaign.Closed->AlwaysLocked = false;
  std::string told;
  LocationsController::LocationOpenedEvent.Add(nullptr, [&](LocationSO* done, LocationSO* next, int index) {
    told += format("{}{}{}", done->Key, next->Key, index);
  });
  auto openMenu = [] {
    Scenes::Open(R"({ "objects": [ { "components": [ { "type": "LocationsController" } ] } ] })");
    Frame::Run();
    return LocationsController::SelectedLocationIndex();
  };
  EXPECT_EQ(openMenu(), 0);
  EXPECT_FALSE(campaign.Data->Items[1].IsAvailable());
  campaign.Win(campaign.Side, 2);
  campaign.Win(campaign.Main, 3);
  EXPECT_EQ(openMenu(), 1);
  EXPECT_TRUE(campaign.Data->Items[1].IsAvailable());
  Scenes::FindFirst<LocationsController>()->SelectLocation(0);
  EXPECT_EQ(openMenu(), 0);
  // One event in all: L1 done, L2 opened, index 1. A second announcement would have added to the
  // string.
  EXPECT_EQ(told, "L1L21");
}
