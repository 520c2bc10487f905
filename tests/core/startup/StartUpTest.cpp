/*
 * Starts the program as a player would and compares the log of its start-up steps, in order, with
 * the expected one. Steps reduces the messages to comparable text, and FirstVisit lists the steps
 * that a new player and an updated one have in common. The tests prepare stored state, content or
 * an entry scene before they call Play, because the start-up depends on them. Afterwards they look
 * at the preferences, the mission context and the app's root.
 */
#include <gtest/gtest.h>

#include "core/attention/AppNotifications.h"
#include "core/startup/AppContext.h"
#include "core/startup/AppLoader.h"
#include "core/startup/GameConfig.h"
#include "engine/data/Preferences.h"
#include "missions/campaign/LocationsService.h"
#include "missions/campaign/MissionContext.h"
#include "tests/StartUp.h"

// These play the game's own first scenes with its own content.
namespace {

// The lines about steps, without colours and times.
std::vector<std::string> Steps(const LogCatcher& log) {
  std::vector<std::string> steps;
  for (const LogMessage& message : log.Messages) {
    std::string text;
    bool tag = false;
    for (char letter : message.Text) {
      // The flag is set before a letter is copied and cleared after it, so both brackets vanish
      // with the tag: "<b>[x]</b>" becomes "[x]".
      tag |= letter == '<';
      if (!tag) text += letter;
      tag &= letter != '>';
    }
    // Other log lines are dropped, and a step loses what follows " |". Without that mark find
    // returns npos, and substr keeps the whole text.
    if (text.starts_with('[') || text.starts_with("AppVersionResolver"))
      steps.push_back(text.substr(0, text.find(" |")));
  }
  return steps;
}

// The order is part of the check. Each service ends before the next one starts, except that Tools
// runs inside GameConfig. The END of AppLoader is left out because the resolver's lines come
// before it and differ from test to test.
const std::vector<std::string> FirstVisit = {
    "[#AppLoader] AppLoader START",  "[#AppLoader] AppRoot Init START", "[#AC] Tessaro Wait START",
    "[#AC] Tessaro Wait END",        "[#AC] Assets Init START",         "[#AC] Assets Init END",
    "[#AC] UserStorage Init START",  "[#AC] UserStorage Init END",      "[#AC] Purchases Init START",
    "[#AC] Purchases Init END",      "[#AC] ItemsDatabase Init START",  "[#AC] ItemsDatabase Init END",
    "[#AC] UserData Init START",     "[#AC] UserData Init END",         "[#AC] GameConfig Init START",
    "[GameConfig] Tools Init START", "[GameConfig] Tools Init END",     "[#AC] GameConfig Init END",
    "[#AppLoader] AppRoot Init END"};

TEST(StartUp, BringsANewPlayerToTheMenuStepByStep) {
  LogCatcher log;
  Play("MainMenu");
  std::vector<std::string> expected = FirstVisit;
  // New player data counts as version 0, for which no migration runs, so the loader ends right
  // after this line.
  expected.insert(expected.end(), {"AppVersionResolver: from 0 to 5.3.0", "[#AppLoader] AppLoader END"});
  EXPECT_EQ(Steps(log), expected);
  for (const LogMessage& message : log.Messages) EXPECT_LT(message.Level, LogLevel::Error) << message.Text;
  EXPECT_EQ(Preferences::GetText("AppVer"), "5.3.0");
  EXPECT_FALSE(Preferences::GetText("user_data").empty());
}

// An update can ask the program to begin anew: the services that run already serve on.
TEST(StartUp, BeginsAnewWithItsRootAlive) {
  Become("version-3.8");
  LogCatcher log;
  Play("MainMenu");
  std::vector<std::string> steps = Steps(log);
  // std::equal reads as many steps as FirstVisit has, so a shorter log has to end the test here.
  ASSERT_GT(steps.size(), FirstVisit.size());
  EXPECT_TRUE(std::equal(FirstVisit.begin(), FirstVisit.end(), steps.begin()));
  steps.erase(steps.begin(), steps.begin() + ptrdiff_t(FirstVisit.size()));
  std::string resolver = "AppVersionResolver: ", at = resolver + "resolve AppVersionResolver ";
  // The migrations run first, even the one for 3.8.3, which equals the stored version. Then the
  // loader starts over: the living root has no service to set up again, and the resolver now goes
  // from 5.3.0 to 5.3.0. It finds nothing to do, so there is no second restart.
  EXPECT_EQ(steps, (std::vector<std::string>{resolver + "from 3.8.3 to 5.3.0", at + "(MigrationTo_AppStorage):5.3.0",
                                             at + "(MigrationTo_3_8_3):3.8.3", at + "(MigrationTo_4_0_0):4.0.0",
                                             at + "(MigrationTo_4_6_0):4.6.0", at + "(MigrationToNew):5.3.0",
                                             resolver + "restart app", "[#AppLoader] AppLoader START",
                                             "[#AppLoader] AppRoot Init START", "[#AppLoader] AppRoot Init END",
                                             resolver + "from 5.3.0 to 5.3.0", "[#AppLoader] AppLoader END"}));
  // The restart must not leave a second context behind, not even an inactive one.
  EXPECT_EQ(Scenes::FindAll<AppContext>(true), std::vector<AppContext*>{AppContext::Instance.Get()});
  EXPECT_TRUE(AppContext::Instance->IsInitialized());
  for (const LogMessage& message : log.Messages) EXPECT_LT(message.Level, LogLevel::Error) << message.Text;
}

// The repairs look items up: without the catalogue they wait, and so does the version that says that they are done.
TEST(StartUp, GoesOnWithoutTheCatalogueAndRepairsNothing) {
  namespace fs = std::filesystem;
  const fs::path content = Preferences::Folder() / "content";
  // The content is linked into a folder of this test and the root is moved there before Play, so
  // that one file can be missing.
  LinkContent(content);
  fs::remove(content / "data/ItemsDatabase.json");
  Assets::SetRoot(content);
  Become("version-4.5");
  const std::string version = Preferences::GetText("AppVer");
  LogCatcher log;
  Play("MainMenu");
  EXPECT_TRUE(log.Has("ItemsDatabase Load Error"));
  EXPECT_FALSE(log.Has("AppVersionResolver"));
  EXPECT_EQ(Preferences::GetText("AppVer"), version);
}

TEST(StartUp, OpensWhatItIsAskedFor) {
  Vask::AppBootSystem::AppBootstrap::SetEntryScene("2 Fuel Dump");
  Play("2 Fuel Dump");
  // The test selects no level itself, so the context must have been filled from the entry scene.
  EXPECT_EQ(MissionContext::Level->SceneName, "2 Fuel Dump");
  EXPECT_EQ(MissionContext::Location->Key, "Yard");
  // Otherwise the context would still hold the level from above and say nothing about what the
  // second start chose.
  MissionContext::Select(nullptr, nullptr, nullptr);
  Play("1 Tutorial");  // a new player begins with the first level
  EXPECT_TRUE(MissionContext::Mission->IsMain);
}

TEST(StartUp, SavesWhenTheProgramGoesToTheBackground) {
  int closed = 0;
  Vask::AppBootSystem::AppRoot::AppCloseEvent.Add(nullptr, [&] { ++closed; });
  // Ten frames don't finish the start-up, so the first pause must raise no event.
  Scenes::Load(0);
  Frame::Run(10);
  Frame::PauseApp(true);  // too early
  EXPECT_EQ(closed, 0);
  Play("MainMenu");
  AppContext::Instance->UserStorage->Edit([](AppData& data) { data.Persistent->SetBool("edited", true); });
  Preferences::SetInt("option", 1);
  Frame::PauseApp(true);
  Frame::PauseApp(false);
  // The pause raises the event once, and coming back raises none.
  EXPECT_EQ(closed, 1);
  // Opening the same folder again makes the checks below read what the pause wrote to disk, not
  // what was held in memory.
  Preferences::Open(Preferences::Folder());
  EXPECT_EQ(Preferences::GetInt("option"), 1);
  EXPECT_NE(Preferences::GetText("user_data").find("\"edited\""), std::string::npos);
}

}  // namespace
