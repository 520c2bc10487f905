#pragma once

#include <deque>
#include <functional>

#include "engine/data/Value.h"
#include "sdk/kernel/SettingsAsset.h"

// The outside services that can't be had here have stand-ins, each behind the calls that the game makes. Nothing leaves
// the program. Every call has a name, "Service.Call"; it is written down (see EventLog.h) and answered as the script
// below says. A stand-in is little more than this:
//
//   void Weather::Fetch(std::function<void(std::string error, int degrees)> callback) {
//     Standins::Ask("Weather.Fetch", {}, [callback](const Value& answer) {
//       callback(answer["fails"].Text(), answer["degrees"].Int());
//     });
//   }
//
// All of it is for the main thread.
class Standins {
 public:
  using Callback = std::function<void(const engine::Value& answer)>;

  // --- for stand-ins ---
  // Writes the call down and gives its answer, null without one.
  static engine::Value Ask(const std::string& name, engine::Value arguments = {});
  // The same for a service that calls back. It does so on the main thread, never in the same frame.
  static void Ask(const std::string& name, engine::Value arguments, Callback callback);
  // The same for one that calls back on a thread of its own.
  static void AskOnThread(const std::string& name, engine::Value arguments, Callback callback);
  // Runs it on another thread. With set clocks it has ended when this returns, so that every run goes the same way.
  static void OnThread(std::function<void()> work);

  // --- for the program, tests and developers ---
  // What --services names: a profile of the script, or a file like { "Profile": "player", "Answers": { ... } }, whose
  // answers are laid over that profile's. Until then it is "quiet". Throws a text that says what is wrong.
  static void Use(const std::string& profileOrFile);
  static void SetAnswer(const std::string& name, engine::Value answer);  // from now on, in place of the script's

  struct Call {
    std::string Name;         // "FirebaseRemoteConfig.Fetch"
    engine::Value Arguments;  // without secrets
    int64_t Frame;
  };
  static const std::deque<Call>& Calls();                     // the last thousand
  static int Count(std::string_view name);                    // how many of them have this name
  static engine::Value LastArguments(std::string_view name);  // null when none has
};

// The script, content/data/sdk/StandinScript.json. Answers stand under the name of a call, or under that of a service
// for all of its calls; a profile's are laid over the common ones, member by member. A list answers one call after the
// other, and its last entry all the rest. An answer holds what its stand-in names, and
//   after     real seconds until it comes
//   never     true: it doesn't come
//   twice     true: it comes again in the next frame
//   fails     why the call fails
//   nonsense  true, or a number that chooses another kind: every text and number in it is spoilt
// Give whatever a service tells a value among the common answers, so that there is something to spoil.
class StandinScript : public SingletonSettingsAsset<StandinScript> {
 public:
  engine::Value Answers;
  engine::Value Profiles;  // answers, by the profile's name

  static void Describe(Type<StandinScript>& type);
};

template <>
struct engine::SpecialKind<engine::Value> {
  static const Kind* Get();
};
