/*
 * Checks how data is written and read back: described structs as JSON, the JSON text itself, and
 * preferences on disk. The preference tests change values in memory, flush them, and then either
 * read the files directly or open the folder again, as a new start of the program would. Several
 * of them disturb a save on purpose, by a cut-off file, a killed process or a full disk, and ask
 * for the last good state. A save goes to a new file first, and the state before it is kept as a
 * second file.
 */
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Records.h"
#include "tests/World.h"

namespace {

enum class Mood { Calm = 1, Cross = 5 };
// The parameter has no name because only its type matters: it picks the list that belongs to this
// enum.
constexpr auto EnumNames(Mood) { return std::to_array<EnumName>({{"Calm", 1}, {"Cross", 5}}); }

struct Purse {
  int Coins = 7;
  static void Describe(Type<Purse>& type) { type.Field("Coins", &Purse::Coins); }
};

struct Save {
  // Most defaults differ from zero, so a field that reading left alone can be told from one that
  // was cleared.
  int64_t Revision = -1;
  std::string Expirience;
  float Share = 0.1f;
  bool Done = true;
  Mood Feeling = Mood::Cross;
  Vec3 At{1, 2.5f, 3};
  std::optional<Purse> Wallet;
  std::vector<Purse> More{{1}, {2}};
  static void Describe(Type<Save>& type) {
    type.Field("Revision", &Save::Revision);
    // The text is the key in the file, letter for letter. Unknown keys are skipped and missing
    // ones keep their default, so a changed spelling would silently lose what older files hold.
    type.Field("Expirience", &Save::Expirience);
    type.Field("Share", &Save::Share);
    type.Field("Done", &Save::Done);
    type.Field("Feeling", &Save::Feeling);
    type.Field("At", &Save::At);
    type.Field("Wallet", &Save::Wallet);
    type.Field("More", &Save::More);
  }
};

TEST(Records, KeepOrderNamesNumbersAndAbsence) {
  const char* text =
      R"({"Revision":-1,"Expirience":"","Share":0.1,"Done":true,"Feeling":5,"At":{"x":1,"y":2.5,"z":3},"Wallet":null,"More":[{"Coins":1},{"Coins":2}]})";
  EXPECT_EQ(ToJson(Save()), text);
  Save save;
  // The unknown "New" is passed over. The revision is 2^53 + 1, which a double cannot hold, so it
  // must be read as a whole number. An empty object still makes a wallet, with its default of 7
  // coins.
  FromJson(R"({"New":[1,{}],"Revision":9007199254740993,"Wallet":{},"More":[],"Share":2})", save);
  EXPECT_EQ(save.Revision, 9007199254740993);
  EXPECT_EQ(save.Wallet->Coins, 7);
  EXPECT_TRUE(save.More.empty());
  EXPECT_EQ(save.Share, 2.f);
  EXPECT_EQ(save.Feeling, Mood::Cross);
  // Text that is cut off or of the wrong kind throws, and the revision read before stays.
  EXPECT_THROW(FromJson("{\"Revision\":", save), std::runtime_error);
  EXPECT_THROW(FromJson("[]", save), std::runtime_error);
  EXPECT_EQ(save.Revision, 9007199254740993);
}

TEST(Json, TextsSurviveWritingAndReading) {
  struct Case {
    const char* Text;
    const char* Ascii;
  };
  for (Case each : {Case{"Olá", "\"Ol\\u00e1\""},
                    {"∞ \"q\" \\ \n\x01", "\"\\u221e \\\"q\\\" \\\\ \\n\\u0001\""},
                    {"😀", "\"\\ud83d\\ude00\""}}) {
    // Characters beyond 16 bits need two escapes: U+1F600 becomes d83d and de00.
    EXPECT_EQ(WriteJson(each.Text, {.AsciiOnly = true}), each.Ascii);
    EXPECT_EQ(ReadJson(WriteJson(each.Text)).Text(), each.Text);
    EXPECT_EQ(ReadJson(each.Ascii).Text(), each.Text);
  }
  // C3 begins a character of two bytes but a space follows, and FF occurs in no UTF-8 text. Each
  // turns into the replacement character U+FFFD.
  EXPECT_EQ(ReadJson(WriteJson("bad \xC3 byte \xFF")).Text(), "bad \xEF\xBF\xBD byte \xEF\xBF\xBD");
}

TEST(Json, AnErrorSaysWhatTheAuthorForgot) {
  struct Case {
    const char *Text, *Error;
  };
  // Lines count from 1, and the one named is where the unexpected sign stands, not where the
  // missing one belongs.
  for (Case each : {Case{R"({ "a": 1 "b": 2 })", R"(line 1: before "b" a comma is missing, or a })"},
                    {"[1,\n2 3]", "line 2: before 3 a comma is missing, or a ]"},
                    {R"({ "a": 1, })", "line 1: before } stands a comma too many"},
                    {"[1, ]", "line 1: before ] stands a comma too many"},
                    {R"({ "a" 1 })", "line 1: before 1 a colon is missing"},
                    {R"({ "a": 1, { })", "line 1: a name in quotes is wanted, not {"},
                    {"{\n\"a\": [", "line 2: the file ends before all brackets are closed"}})
    try {
      ReadJson(each.Text);
      ADD_FAILURE() << each.Text;
    } catch (const std::runtime_error& error) {
      EXPECT_STREQ(error.what(), each.Error);
    }
}

// Flushes and waits until the save is through. False means that it could not be written.
bool Write() {
  Preferences::Flush();
  return Preferences::Finish();
}

// Reads the file itself, so it shows what is stored and not what is held in memory.
int OnDisk(const char* file, const char* key) { return ReadJson(ReadFile(Preferences::Folder() / file))[key].Int(); }

TEST(Preferences, TheFlushesOfOneFrameAreOneWriteAtItsEnd) {
  for (double step : {0.02, 0.0}) {  // set clocks, and the device's
    Clock::SetStep(step);
    Preferences::SetInt("money", 500);
    Preferences::SetInt("rifles", 0);
    Write();
    Preferences::SetInt("money", 100);
    Preferences::Flush();
    Preferences::SetInt("rifles", 1);
    Preferences::Flush();
    // Both flushes have only been noted so far, so the file still has the first state.
    EXPECT_EQ(OnDisk("preferences.json", "money"), 500);
    Frame::Run();
    // The write may finish after the frame has returned, so this polls for up to about 5 s.
    for (int waited = 0; waited < 5000 && OnDisk("preferences.json", "money") != 100; ++waited) usleep(1000);
    EXPECT_EQ(OnDisk("preferences.json", "rifles"), 1);
    // The file before the last still has 500. Had each flush written by itself, it would have 100
    // by now.
    EXPECT_EQ(OnDisk("preferences.last.json", "money"), 500);

    Preferences::SetInt("money", 7);
    Preferences::Flush();
    // Going to the background writes before it returns, so no polling is needed here.
    Frame::PauseApp(true);
    EXPECT_EQ(OnDisk("preferences.json", "money"), 7);
  }
}

TEST(Preferences, OutliveTheProgramWithTheirKinds) {
  Preferences::SetInt("int", 3);
  Preferences::SetFloat("float", 2);
  Preferences::SetText("text", "{\"a\":1}");
  EXPECT_TRUE(Write());
  Preferences::SetInt("int", 4);  // not flushed
  Preferences::Open(Preferences::Folder());
  EXPECT_EQ(Preferences::GetInt("int"), 3);
  EXPECT_EQ(Preferences::GetFloat("float"), 2);
  EXPECT_EQ(Preferences::GetText("text"), "{\"a\":1}");
  // A value asked for as another kind gives the default and is not converted.
  EXPECT_EQ(Preferences::GetInt("text", 9), 9);
  EXPECT_EQ(Preferences::GetFloat("int", 9), 9);
  EXPECT_EQ(Preferences::GetText("none", "x"), "x");
  Preferences::DeleteAll();
  Preferences::Open(Preferences::Folder());  // never flushed: all is still there
  EXPECT_EQ(Preferences::GetInt("int"), 3);
}

TEST(Preferences, ADamagedFileIsSetAsideAndTheLastGoodOneTakesItsPlace) {
  Preferences::SetInt("n", 1);
  Write();
  Preferences::SetInt("n", 2);
  // The second save makes the first one the spare, which is why 1 comes back after the newest file
  // is spoiled.
  Write();
  std::filesystem::path file = Preferences::Folder() / "preferences.json";
  std::ofstream(file) << "{\"n\": ";
  LogCatcher log;
  Preferences::Open(Preferences::Folder());
  EXPECT_EQ(Preferences::GetInt("n"), 1);
  EXPECT_TRUE(log.Has("is damaged"));
  EXPECT_EQ(ReadFile(Preferences::Folder() / "preferences.json.damaged-1"), "{\"n\": ");
}

// Killed at any moment of a save, the next start finds one whole state, never older than the last finished flush.
TEST(Preferences, AKillDuringASaveLeavesTheOldOrTheNewState) {
  std::filesystem::path folder = Preferences::Folder();
  for (int round = 0; round < 30; ++round) {
    Preferences::DeleteAll();
    Write();
    int pipes[2];
    ASSERT_EQ(pipe(pipes), 0);
    pid_t child = fork();
    // The child saves without end and reports a number only after its save has finished.
    if (child == 0) {
      for (int n = 1;; ++n) {
        Preferences::SetInt("n", n);
        Preferences::SetText("long", std::string(20000, char('a' + n % 26)));
        Write();
        if (write(pipes[1], &n, sizeof n) != sizeof n) _exit(0);
      }
    }
    // The parent has to give up its own writing end, or the reading below would never come to an
    // end.
    close(pipes[1]);
    // From 3 ms to 23.3 ms over the rounds, so that the kill falls on different moments of a save.
    usleep(useconds_t(3000 + round * 700));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    int done = 0, n;
    while (read(pipes[0], &n, sizeof n) == sizeof n) done = n;
    close(pipes[0]);
    LogCatcher log;
    Preferences::Open(folder);
    EXPECT_TRUE(log.Messages.empty());
    n = Preferences::GetInt("n");
    // One more than reported is right too: the save was done but the kill came before the report.
    EXPECT_TRUE(n == done || n == done + 1) << n << " after " << done;
    // Number and text come from the same save, so 3 must go with a text of d. A mix of two states
    // would show here.
    EXPECT_TRUE(Preferences::GetText("long") == (n ? std::string(20000, char('a' + n % 26)) : "")) << n;
  }
}

TEST(Preferences, AFullDiskLosesNothing) {
  Preferences::SetInt("n", 1);
  Write();
  LogCatcher log;
  Preferences::SetInt("n", 2);
  for (int tries = 0; tries < 3; ++tries) {
    // Writes to /dev/full fail for want of space. Creating a link throws if the name is taken, so
    // the failed save must have removed it before the next try.
    std::filesystem::create_symlink("/dev/full", Preferences::Folder() / "preferences.json.new");
    EXPECT_FALSE(Write());
  }
  // Three failures in a row are reported once.
  EXPECT_EQ(log.Count("free some space"), 1);
  EXPECT_EQ(ReadJson(ReadFile(Preferences::Folder() / "preferences.json"))["n"].Int(), 1);
  EXPECT_TRUE(Write());
  Preferences::Open(Preferences::Folder());
  EXPECT_EQ(Preferences::GetInt("n"), 2);
}

// Phones end most programs there.
TEST(Preferences, TheWayToTheBackgroundStoresWhatWasNeverFlushedAndWhatCouldNotBeWritten) {
  Preferences::SetInt("money", 100);
  Write();
  Preferences::SetInt("quality", 1);
  Frame::PauseApp(true);
  EXPECT_EQ(OnDisk("preferences.json", "quality"), 1);

  Preferences::SetInt("money", 500);
  std::filesystem::create_symlink("/dev/full", Preferences::Folder() / "preferences.json.new");
  LogCatcher log;
  EXPECT_FALSE(Write());
  // The link is gone after the failed save, so this second try succeeds without a new flush.
  Frame::PauseApp(true);
  EXPECT_EQ(OnDisk("preferences.json", "money"), 500);
}

}  // namespace
