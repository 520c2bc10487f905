/*
 * Checks the console's store of messages and the window that shows it. The first test logs lines
 * and reads them back as entries with colours, counts and a limit. The second drives the window by
 * simulated touches and keys, one frame at a time, and asks after each step what the game can
 * still see of that input. Its steps build on each other: the badge stays where it was dragged,
 * and the line recalled is the one run before.
 */
#include "devtools/console/ConsoleWindow.h"

#include <gtest/gtest.h>

#include <thread>

#include "devtools/console/ConsoleLog.h"
#include "devtools/console/DebugConsole.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "tests/World.h"

using engine::Input;

namespace {

// Press and release each get a frame of their own, so that the key is seen going down and a later
// press counts as a new one.
void PressReturn() {
  Input::PressKey("Return", true);
  Frame::Run();
  Input::PressKey("Return", false);
  Frame::Run();
}

}  // namespace

TEST(ConsoleLog, ColoursCountsAndLimits) {
  ConsoleLog::Clear();
  // Logged from another thread, as messages may come from anywhere; the join makes sure that it
  // has arrived before the entries are read.
  std::thread([] { Log::Warning("<color=yellow>#Ads:</color> 1 < 2, <b>no</b> <color=#ff0000>net"); }).join();
  for (int i = 0; i < 3; ++i) Log::Error("lost");
  auto& entries = ConsoleLog::Entries();
  ASSERT_EQ(entries.size(), 2u);
  EXPECT_EQ(entries[0].Text, "#Ads: 1 < 2, <b>no</b> net");
  // Only the colour tags are taken out, while the lone < and the <b> tags remain as text. That
  // leaves three parts: yellow, uncoloured and red.
  ASSERT_EQ(entries[0].Parts.size(), 3u);
  EXPECT_TRUE(entries[0].Parts[0].Color && !entries[0].Parts[1].Color);
  EXPECT_EQ(*entries[0].Parts[2].Color, (Color{1, 0, 0, 1}));
  // Equal lines in a row share one entry, but the total of errors still counts all three.
  EXPECT_EQ(entries[1].Count, 3);
  EXPECT_EQ(ConsoleLog::Warnings(), 1);
  EXPECT_EQ(ConsoleLog::Errors(), 3);

  // Each number is a different text, so nothing is merged and the limit is really reached. The
  // newest line must survive.
  for (size_t i = 0; i < 2 * ConsoleLog::Most; ++i) Log::Info(std::to_string(i));
  EXPECT_LE(ConsoleLog::Entries().size(), ConsoleLog::Most);
  EXPECT_EQ(ConsoleLog::Entries().back().Text, std::to_string(2 * ConsoleLog::Most - 1));
}

// A tester's way: tap the badge, type, run. The game below must not notice.
TEST(ConsoleWindow, OpensByItsBadgeAndKeepsInputFromTheGame) {
  engine::Screen::SetSize(540, 960);
  int money = 0;
  DebugConsole::Register("money", "Adds money", [&](int count) { money += count; });
  Scenes::Open(R"({ "objects": [ { "name": "Console", "components": [ { "type": "ConsoleWindow" } ] } ] })");
  Frame::Run(3);
  Input::Press(0, {500, 830});
  // A second finger away from the badge shows that only the badge's own touch is kept from the
  // game.
  Input::Press(1, {200, 200});
  Frame::Run();
  EXPECT_FALSE(Input::Find(0));
  EXPECT_TRUE(Input::Find(1));
  Input::Release(0);
  Input::Release(1);
  Frame::Run(4);
  ASSERT_TRUE(ConsoleWindow::IsOpen());
  ConsoleWindow::Close();
  Frame::Run(3);

  // Pulled out of the way it doesn't open, and stays there.
  Input::Press(0, {500, 830});
  Frame::Run(2);
  // Twenty moves of 20 each, so the finger travels as in a real drag and the release must not be
  // taken for a tap.
  for (float x = 480; x >= 100; x -= 20) {
    Input::MoveTo(0, {x, 830});
    Frame::Run();
  }
  Input::Release(0);
  Frame::Run(3);
  EXPECT_FALSE(ConsoleWindow::IsOpen());
  Input::Press(0, {100, 830});
  Frame::Run(2);
  Input::Release(0);
  Frame::Run(4);
  ASSERT_TRUE(ConsoleWindow::IsOpen());

  Input::Type("money 20");
  Input::PressKey("D", true);
  Frame::Run();
  // While the window is open a key belongs to it, so the game must see neither the press nor the
  // holding.
  EXPECT_FALSE(Input::KeyDown("D") || Input::KeyHeld("D"));
  PressReturn();
  EXPECT_EQ(money, 20);

  // What was run comes back with the arrow.
  Input::PressKey("Up", true);
  Frame::Run();
  Input::PressKey("Up", false);
  Frame::Run();
  PressReturn();
  // The recalled line adds its 20 a second time.
  EXPECT_EQ(money, 40);

  Scenes::FindObject("/Console")->SetActive(false);
  Frame::Run();
  EXPECT_FALSE(ConsoleWindow::IsOpen());
  // The badge was last here. With the console's object inactive, a touch on that spot must get
  // through.
  Input::Press(0, {100, 830});
  Frame::Run();
  EXPECT_TRUE(Input::Find(0)) << "the game has its touches back";
}
