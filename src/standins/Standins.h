#pragma once

#include <deque>
#include <functional>

#include "engine/data/Value.h"
#include "sdk/kernel/SettingsAsset.h"

// The outside services that can't be had here have stand-ins, each behind the calls that the game makes. Nothing leaves
// the program. Every call is written down, and answered as a script says.
class Standins {
 public:
  struct Call {
    std::string Name;  // "FirebaseRemoteConfig.Fetch"
    engine::Value Arguments;
    int64_t Frame;
  };
  static const std::deque<Call>& Calls();                                // the last thousand
  static int Count(std::string_view name);                               // how many of them have this name
  static void SetAnswer(const std::string& name, engine::Value answer);  // from now on, for tests and developers

  // Writes the call down and gives its answer, null without one.
  static engine::Value Ask(const std::string& name, engine::Value arguments = {});
  // The same for a service that calls back. It does so on the main thread, never in the same frame.
  static void Ask(const std::string& name, engine::Value arguments,
                  std::function<void(const engine::Value& answer)> callback);
};

// The script, content/data/sdk/StandinScript.json:
//   { "type": "StandinScript", "Answers": { "FirebaseRemoteConfig.Fetch": { "after": 0.3, "fails": "the server is away"
//   } } }
// An answer may hold what its stand-in names, and
//   after    real seconds until it comes
//   fails    why the call fails
//   never    true: no answer comes
class StandinScript : public SingletonSettingsAsset<StandinScript> {
 public:
  engine::Value Answers;

  static void Describe(Type<StandinScript>& type);
};

template <>
struct engine::SpecialKind<engine::Value> {
  static const Kind* Get();
};
