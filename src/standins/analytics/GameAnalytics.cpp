/*
 * Serves remote configuration and A/B test details out of one stored answer. Initialize asks for
 * that answer, stores it if it is a success and raises RemoteConfigsUpdated; the getters then read
 * from it without asking again.
 */
#include "sdk/remoteconfig/ConfigValue.h"
#include "sdk/remoteconfig/IGameAnalytics.h"
#include "standins/EventLog.h"
#include "standins/Standins.h"

using engine::Value;

namespace {

// "GameAnalytics.Initialize" answers with the remote "values", by key, and with the player's "test" and its "variant".
// A "json" is given out in place of the values' own.
class GameAnalytics : public IGameAnalytics {
 public:
  void SetEnabledInfoLog(bool enabled) override { Standins::Ask("GameAnalytics.SetEnabledInfoLog", enabled); }
  void Initialize(const std::string& gameKey, const std::string& secretKey) override {
    EventLog::KeepSecret(gameKey);
    EventLog::KeepSecret(secretKey);
    // Set before the answer is in, so that callers can tell "asked for" from "ready".
    _isInitializeCalled = true;
    Standins::Ask("GameAnalytics.Initialize", {}, [this](const Value& answer) {
      // A failure clears the ready flag but leaves an earlier good answer in place, and the
      // getters go on reading that one. The event is raised either way, so its listeners have to
      // check IsRemoteConfigsReady.
      _isReady = answer["fails"].Text().empty();
      if (_isReady) _answer = answer;
      RemoteConfigsUpdated.Raise();
    });
  }
  bool IsInitializeCalled() const override { return _isInitializeCalled; }
  void SubscribeToAdImpressions() override { Standins::Ask("GameAnalytics.SubscribeToAdImpressions"); }

  bool IsRemoteConfigsReady() const override { return _isReady; }
  std::string GetRemoteConfigsContentAsJson() const override {
    // Wins whenever it is there, even if empty. Without it, an empty set of values gives an empty
    // text and not "{}".
    if (const Value* json = _answer.Find("json")) return json->Text();
    return _answer["values"].Size() ? WriteJson(_answer["values"]) : "";
  }
  std::string GetRemoteConfigsContentAsString() const override {
    std::string text;
    // Text values "x" under a and "y" under b give "a:x,b:y". Nothing is escaped, so a comma or
    // colon inside a value can't be told from a separator.
    for (const auto& [key, value] : _answer["values"].Fields())
      text += format("{}{}:{}", text.empty() ? "" : ",", key, ConfigValue(value).StringValue);
    return text;
  }
  std::string GetRemoteConfigsValueAsString(const std::string& key) const override {
    return ConfigValue(_answer["values"][key]).StringValue;
  }
  std::string GetABTestingId() const override { return _answer["test"].Text(); }
  std::string GetABTestingVariantId() const override { return _answer["variant"].Text(); }

 private:
  bool _isInitializeCalled = false, _isReady = false;
  Value _answer;
};

}  // namespace

IGameAnalytics& IGameAnalytics::DefaultInstance() {
  // Never deleted, so the lambda in Initialize can't outlive the instance it captures.
  static auto* instance = new GameAnalytics;
  return *instance;
}
