/*
 * Checks notification marks that are addressed by slash-separated paths, from the tree of nodes to
 * the views that show them. Start opens a scene with one AppNotifications, and calling it again
 * plays a restart, because the lit keys come back from the preferences. Showing a key lights its
 * parents too; a badge view follows some paths and switches its Mark object, and a cleaner puts
 * out the badge that is on the screen.
 */
#include <gtest/gtest.h>

#include "core/attention/AppNotificationBadgeView.h"
#include "engine/data/Preferences.h"
#include "tests/World.h"

namespace {

// The instance belongs to the scene opened here, so a pointer from an earlier call must be
// replaced after each new one.
AppNotifications& Start() {
  Scenes::Open(R"({ "objects": [ { "name": "Notifications", "components": [ { "type": "AppNotifications" } ] } ] })");
  return *AppNotifications::Instance;
}

TEST(AppNotifications, LightAllAboveAndSurviveARestart) {
  AppNotifications* badges = &Start();
  int raised = 0;
  // Counts changes of "shop" alone. The first Show lights it; the second is the same key after
  // trimming and lower-casing, and "shopping" shares letters but not the path, so the count stays
  // at 1.
  badges->GetOrCreateNode("shop")->StateChangedEvent.Add(nullptr, [&] { ++raised; });
  badges->Show(" Shop/Weapons/AK ");
  badges->Show("shop/weapons/ak");
  badges->Show("shopping");
  EXPECT_EQ(raised, 1);
  // Just the keys that were shown are stored, in their normalised form. The parents are worked out
  // again on loading.
  EXPECT_EQ(Preferences::GetText("AppNotificationsData"), R"({"activeKeys":["shop/weapons/ak","shopping"]})");
  EXPECT_EQ(badges->GetOrCreateNode("shop/weapons/ak")->GetFullPath(), "shop/weapons/ak");
  badges = &Start();
  for (const char* on : {"shop", "shop/weapons", "SHOP/weapons/ak", "shopping"})
    EXPECT_TRUE(badges->IsActive(on)) << on;
  badges->Hide("shop");  // not what is below
  EXPECT_TRUE(badges->IsActive("shop"));
  // Unlike Hide, this reaches "shop/weapons/ak", the key that kept "shop" lit. "shopping" is no
  // child of it and stays.
  badges->HideRecursive("shop");
  EXPECT_FALSE(badges->IsActive("shop"));
  EXPECT_EQ(Preferences::GetText("AppNotificationsData"), R"({"activeKeys":["shopping"]})");
  AppNotificationsNode* node = nullptr;
  // Looking up doesn't create a node, while the empty path finds one without any Show.
  EXPECT_FALSE(badges->TryGetNode("never/seen", node));
  EXPECT_TRUE(badges->TryGetNode("", node));
  badges->ClearAllNodes();
  EXPECT_EQ(Preferences::GetText("AppNotificationsData"), R"({"activeKeys":[]})");
  // Stored text that can't be parsed has to give a start with nothing lit.
  Preferences::SetText("AppNotificationsData", "{broken");
  EXPECT_FALSE(Start().IsActive("shopping"));
}

TEST(AppNotificationBadgeView, HoldsAMarkThatThePlayerPutOut) {
  AppNotifications& badges = Start();
  Object* tile = Object::Create("Tile");
  Object* mark = Object::Create("Mark", tile);
  auto* view = tile->Add<AppNotificationBadgeView>();
  view->Mark = mark;
  // One lit path is enough for the mark: "bp/reward" lights its parent "bp" while "shop" stays
  // dark.
  view->SetPath({"shop", "bp"});
  EXPECT_FALSE(mark->ActiveSelf());
  badges.Show("bp/reward");
  EXPECT_TRUE(mark->ActiveSelf());
  badges.Hide("bp/reward");
  EXPECT_FALSE(mark->ActiveSelf());

  // With this set, Hide puts out the path at once but leaves the mark visible until the tile is
  // switched off.
  view->HoldMarkUntilDisable = true;
  badges.Show("shop");
  view->Hide();
  EXPECT_FALSE(badges.IsActive("shop"));
  EXPECT_TRUE(mark->ActiveSelf());
  tile->SetActive(false);
  EXPECT_FALSE(mark->ActiveSelf());
  badges.ClearAllNodes();
  view->Hide();  // its places are gone
}

TEST(AppNotificationsCleaner, PutsOutWhatWasInSight) {
  AppNotifications& badges = Start();
  badges.Show("list/a");
  badges.Show("list/b");
  // A starts at 100 and B at 5000, far below the screen, so just A's badge may be cleaned. The
  // reference above belongs to the previous scene; from here on the code goes through Instance.
  Scenes::Open(
      R"({ "objects": [ { "name": "Notifications", "components": [ { "type": "AppNotifications" } ] }, { "name": "Canvas", "components": [ { "type": "Canvas" } ], "objects": [
    { "name": "A", "components": [ { "type": "RectTransform", "Left": 0, "Top": 100, "Width": 50, "Height": 50 },
      { "type": "AppNotificationBadgeView", "Paths": [ "list/a" ], "Mark": "Mark" }, { "type": "AppNotificationsCleaner", "Bage": ".", "DetectScreenContain": true } ],
      "objects": [ { "name": "Mark" } ] },
    { "name": "B", "components": [ { "type": "RectTransform", "Left": 0, "Top": 5000, "Width": 50, "Height": 50 },
      { "type": "AppNotificationBadgeView", "Paths": [ "list/b" ], "Mark": "Mark" }, { "type": "AppNotificationsCleaner", "Bage": ".", "DetectScreenContain": true } ],
      "objects": [ { "name": "Mark" } ] } ] } ] })");
  Frame::Run(3);
  EXPECT_FALSE(AppNotifications::Instance->IsActive("list/a"));
  EXPECT_TRUE(AppNotifications::Instance->IsActive("list/b"));
  AppNotifications::Instance->Show("list/a");  // lit up again while in sight
  Frame::Run(3);
  EXPECT_FALSE(AppNotifications::Instance->IsActive("list/a"));
}

}  // namespace
