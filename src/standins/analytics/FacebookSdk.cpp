/*
 * Passes the Facebook calls on to Standins::Ask and keeps a single piece of state: whether the
 * latest answer to Init was a success. The other calls don't check that state, so any order
 * between them and Init is up to the caller.
 */
#include "analytics/providers/IFacebookSdk.h"
#include "standins/EventLog.h"
#include "standins/Standins.h"

using engine::Value;

namespace {

// Has started when "Facebook.Init" has answered without failing.
class FacebookSdk : public IFacebookSdk {
 public:
  void Init(const std::string& appId, const std::string& clientToken, std::function<void()> onComplete) override {
    EventLog::KeepSecret(appId);
    EventLog::KeepSecret(clientToken);
    Standins::Ask("Facebook.Init", {}, [this, onComplete](const Value& answer) {
      // Set before onComplete runs, so that the callback can already rely on IsInitialized. The
      // callback is called after a failure too and has to check for itself; a later Init that
      // fails turns the flag back to false.
      _isInitialized = answer["fails"].Text().empty();
      onComplete();
    });
  }
  bool IsInitialized() const override { return _isInitialized; }
  void SetDataProcessingOptions(const std::vector<std::string>& options, int country, int state) override {
    Standins::Ask(
        "Facebook.SetDataProcessingOptions",
        Value::Members{
            {"options", Value::List(options.begin(), options.end())}, {"country", country}, {"state", state}});
  }
  void SetAdvertiserTrackingEnabled(bool enabled) override {
    Standins::Ask("Facebook.SetAdvertiserTrackingEnabled", enabled);
  }
  void SetAdvertiserIdCollectionEnabled(bool enabled) override {
    Standins::Ask("Facebook.SetAdvertiserIdCollectionEnabled", enabled);
  }
  void ActivateApp() override { Standins::Ask("Facebook.ActivateApp"); }

 private:
  bool _isInitialized = false;
};

}  // namespace

IFacebookSdk& IFacebookSdk::DefaultInstance() {
  static FacebookSdk instance;
  return instance;
}
