/*
 * Checks how a typed line becomes a call: splitting it into words, turning them into typed values,
 * finding the command or object, and reporting what goes wrong. Commands are registered with
 * lambdas that write into local variables, so a test sees exactly which values arrived. Refusals
 * are read from a LogCatcher, since Run itself returns only whether the line succeeded.
 */
#include "devtools/console/DebugConsole.h"

#include <gtest/gtest.h>

#include "engine/scene/Object.h"
#include "tests/World.h"

namespace {

enum class Mood { Calm, Angry };
// Gives the console the words for a Mood and their numbers. The parameter has no name because only
// its type is needed, to pick this overload.
constexpr auto EnumNames(Mood) { return std::to_array<EnumName>({{"Calm", 0}, {"Angry", 1}}); }

}  // namespace

TEST(DebugConsole, TurnsWordsIntoTheCommandsValues) {
  std::string got;
  // The names at the end don't affect the call; they appear in the usage line, "say <count> <loud>
  // <size> <text>", when the words don't fit.
  DebugConsole::Register("say", "Says it",
                         [&](int count, bool loud, float size, const std::string& text) {
                           got = format("{} {} {} [{}]", count, loud, size, text);
                         },
                         {"count", "loud", "size", "text"});
  DebugConsole::Register("mood", "Sets it", [&](Mood mood) { got = std::to_string(int(mood)); });
  DebugConsole::Register("where", "Finds it", [&](Object* object) { got = object ? object->Name : "nothing"; });
  Scenes::Open(R"({ "objects": [ { "name": "Gate" } ] })");

  struct Case {
    const char *Line, *Got, *Error;
  } cases[] = {
      {"say 3 on 1.5 hello", "3 true 1.5 [hello]", ""},
      {"  say  -3 False 2 \"two words \\\"here\\\" \\\\\"  ", "-3 false 2 [two words \"here\" \\]", ""},
      {"say 1 1 0.5 123", "1 true 0.5 [123]", ""},
      {"say 1 0 1 \"\"", "1 false 1 []", ""},
      {"say 1 yes 1 Zm9v+/==", "1 true 1 [Zm9v+/==]", ""},
      {"mood Angry", "1", ""},
      {"where /Gate", "Gate", ""},
      {"", "", ""},
      {"say 1 on 1", "", "say <count> <loud> <size> <text>: "},
      {"say 1 on 1 a b", "", "say <count> <loud> <size> <text>: "},
      {"say many on 1 a", "", "number"},
      {"say 1 perhaps 1 a", "", "say <count>"},
      {"say 1 on 1 \"open", "", "closing \""},
      {"mood Hungry", "", "Hungry"},
      {"where /Door", "", "/Door"},
      {"sey 1", "", R"(did you mean "say"?)"},
      {"/Door.SetActive off", "", "no such object"},
  };
  for (const Case& each : cases) {
    LogCatcher log;
    // Cleared for each line, so that a refused one, which must not reach its command, leaves it
    // empty.
    got.clear();
    EXPECT_EQ(DebugConsole::Run(each.Line), !*each.Error) << each.Line;
    EXPECT_EQ(got, each.Got) << each.Line;
    if (*each.Error) {
      EXPECT_TRUE(log.Has(each.Error)) << each.Line << " said " << (log.Messages.empty() ? "" : log.Messages[0].Text);
    }
  }
}

// An exception thrown by a command ends inside Run. It becomes one error in the log, with the
// command's name put before its text, and a result of false.
TEST(DebugConsole, FailuresAreShownNotThrown) {
  DebugConsole::Register("fail", "", [] { throw std::runtime_error("no level is running"); });
  LogCatcher log;
  EXPECT_FALSE(DebugConsole::Run("fail"));
  ASSERT_EQ(log.Messages.size(), 1u);
  EXPECT_EQ(log.Messages[0].Text, "fail: no level is running");
  EXPECT_EQ(log.Messages[0].Level, engine::LogLevel::Error);
}

TEST(DebugConsole, HelpNamesCommandsWithTheirValues) {
  DebugConsole::Register("user.add_gold", "Adds gold", [](int) {}, {"count"});
  DebugConsole::Register("user.info", "Prints the profile", [] {});
  LogCatcher log;
  // The filter ignores case, so GOLD finds user.add_gold.
  EXPECT_TRUE(DebugConsole::Run("help GOLD"));
  EXPECT_TRUE(log.Has("user.add_gold <count>\n    Adds gold"));
  // Has to be checked before the plain help below, because the catcher keeps all messages and that
  // one lists user.info as well.
  EXPECT_FALSE(log.Has("user.info"));
  EXPECT_TRUE(DebugConsole::Run("help"));
  EXPECT_TRUE(log.Has("user.info") && log.Has("help [part]"));
}

// An object can be named by its whole path or by its name alone. Such calls depend on CanCall,
// unlike finding the object.
TEST(DebugConsole, CallsOperationsByName) {
  Scenes::Open(R"({ "objects": [ { "name": "Yard", "objects": [ { "name": "Gate" } ] } ] })");
  Object* gate = Scenes::FindObject("/Yard/Gate");
  DebugConsole::CanCall = true;
  EXPECT_TRUE(DebugConsole::Run("/Yard/Gate.SetActive off"));
  EXPECT_FALSE(gate->ActiveSelf());
  EXPECT_TRUE(DebugConsole::Run("Gate.SetActive true"));
  EXPECT_TRUE(gate->ActiveSelf());
  LogCatcher log;
  EXPECT_FALSE(DebugConsole::Run("/Yard/Gate.SetActiv off"));
  EXPECT_TRUE(log.Has("did you mean"));
  DebugConsole::CanCall = false;
  EXPECT_FALSE(DebugConsole::Run("/Yard/Gate.SetActive off"));
  // The gate was switched on above, so this shows that the forbidden call had no effect besides
  // returning false.
  EXPECT_TRUE(gate->ActiveSelf());
}
