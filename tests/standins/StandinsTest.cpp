/*
 * Checks the scripted answers that take the place of outside services, and the log that records
 * what was asked. An answer is put together from a profile and a file laid over it, and arrives
 * through a callback some frames later, on the main thread or another. The log hides secrets,
 * limits its size and must not hold up the thread that asks.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <fstream>
#include <thread>

#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "standins/EventLog.h"
#include "standins/Standins.h"
#include "tests/World.h"

namespace {

namespace fs = std::filesystem;

std::string ServicesFile(std::string_view text) {
  const fs::path file = Preferences::Folder() / "services.json";
  std::ofstream(file) << text;
  return file.string();
}

TEST(Standins, AnswerWhenAndAsOftenAsTheScriptSays) {
  // The numbers are the frames from the question to each call of the callback. An empty list means
  // that it is never called.
  const std::pair<const char*, std::vector<int64_t>> cases[] = {
      {"{}", {1}}, {R"({ "after": 0.09 })", {5}}, {R"({ "twice": true })", {1, 2}}, {R"({ "never": true })", {}}};
  for (const auto& [answer, expected] : cases)
    for (bool onThread : {false, true}) {
      Standins::SetAnswer("Weather", ReadJson(answer));
      std::vector<int64_t> frames;
      // The frame and the thread are captured when the callback is made, before the question, and
      // serve as the reference for both checks.
      auto note = [&, asked = Clock::Frame(), main = std::this_thread::get_id()](const Value&) {
        frames.push_back(Clock::Frame() - asked);
        EXPECT_EQ(std::this_thread::get_id() != main, onThread);
      };
      if (onThread) Standins::AskOnThread("Weather.Fetch", {}, note);
      else Standins::Ask("Weather.Fetch", {}, note);
      // Ten frames outlast the slowest answer, due at the fifth, and give an unwanted extra one
      // the chance to appear.
      Frame::Run(10);
      EXPECT_EQ(frames, expected) << answer;
    }
}

TEST(Standins, LayAFileOverItsProfile) {
  // Keys for a whole service apply to all its calls, and a list under one call is used up entry by
  // entry. The first answer thus has "fails" from the list, "twice" from the service and its
  // values from the profile.
  Standins::Use(ServicesFile(R"({ "Answers": { "FirebaseRemoteConfig": { "twice": true },
      "FirebaseRemoteConfig.Fetch": [ { "fails": "away" }, { "nonsense": true }, {} ] } })"));
  Value first = Standins::Ask("FirebaseRemoteConfig.Fetch"), second = Standins::Ask("FirebaseRemoteConfig.Fetch");
  EXPECT_EQ(first["fails"].Text(), "away");
  EXPECT_TRUE(first["twice"].Bool());
  EXPECT_EQ(first["values"]["InterConfigIndex"].Text(), "0");  // the script's own
  EXPECT_NE(second["values"], first["values"]);
  EXPECT_EQ(second["after"], first["after"]);
  // The last entry of the list repeats once the list has run out. It is empty, so these calls
  // return the profile's values unchanged.
  for (int i = 0; i < 2; ++i) EXPECT_EQ(Standins::Ask("FirebaseRemoteConfig.Fetch")["values"], first["values"]);

  // In turn: broken JSON, a list instead of an object, a key in the wrong case, and an unknown
  // profile.
  for (const char* wrong : {"{", "[]", R"({ "answers": {} })", R"({ "Profile": "loud", "Answers": {} })"})
    EXPECT_THROW(Standins::Use(ServicesFile(wrong)), std::runtime_error) << wrong;
  EXPECT_THROW(Standins::Use("loud"), std::runtime_error);
}

TEST(EventLog, HoldsNoSecrets) {
  // This value is hidden wherever it occurs, even inside a string that holds JSON itself. The
  // other two are recognised by their keys, and a number is masked like a text.
  EventLog::KeepSecret("38400000-8cf0");
  Standins::Ask("Weather.Start", ReadJson(R"({ "api_key": "open sesame", "town": "Oslo",
      "more": [ { "advertisingId": 123456789 }, "{\"id\":\"38400000-8cf0\"}" ] })"));
  Value line = ReadJson(ReadFile(Preferences::Folder() / "events.log"));
  EXPECT_EQ(line["call"].Text(), "Weather.Start");
  EXPECT_EQ(line["with"], ReadJson(R"({ "api_key": "***", "town": "Oslo",
      "more": [ { "advertisingId": "***" }, "{\"id\":\"***\"}" ] })"));
  EXPECT_EQ(Standins::LastArguments("Weather.Start"), line["with"]);
}

TEST(EventLog, StaysBoundedAndReadable) {
  // Three of the texts have 100 000 characters and the rest 1000, about 1.8 million in all.
  for (int i = 0; i < 1500; ++i) Standins::Ask("Weather.Tell", std::string(i % 500 ? 1000 : 100'000, 'x'));
  // A byte that is not valid UTF-8, a line break and a number that JSON cannot express must still
  // give one readable line.
  Standins::Ask("Weather.Last", Value::List{"\xFF\n", double(NAN)});
  std::string last;
  // The older file is read first, so the last call found is the newest.
  for (const char* name : {"events.old.log", "events.log"}) {
    EXPECT_LE(fs::file_size(Preferences::Folder() / name), EventLog::MostBytes);
    std::ifstream file(Preferences::Folder() / name);
    for (std::string line; std::getline(file, line);) last = ReadJson(line)["call"].Text();
  }
  EXPECT_EQ(last, "Weather.Last");
}

TEST(EventLog, KeepsNoFrameWaitingForTheDisk) {
  const fs::path path = Preferences::Folder() / "events.log";
  ASSERT_EQ(mkfifo(path.c_str(), 0600), 0);  // whoever writes to it hangs until it is read
  Clock::SetStep(0);
  // Nobody reads the pipe yet. If the line were written on this thread, the test would hang here.
  for (int i = 0; i < 3; ++i) Standins::Ask("Weather.Tell", i);
  std::ifstream file(path);
  std::string line;
  for (int i = 0; i < 3 && std::getline(file, line); ++i) EXPECT_EQ(ReadJson(line)["with"], i);
  // Guards against a loop that ended without reading anything.
  EXPECT_FALSE(line.empty());
}

}  // namespace
