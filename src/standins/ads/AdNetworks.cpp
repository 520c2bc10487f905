/*
 * Answers for two advert services from the script, each through a single object made at its first
 * use. Apart from the version, each request becomes a named call with its arguments; only the
 * bid's answer comes later, through a callback.
 */
#include "sdk/ads/mediation/IMaxSdk.h"
#include "standins/Standins.h"

using engine::Value;
using Members = Value::Members;

namespace {

// Builds the list straight from the texts, in their order; no texts give an empty list.
Value ListOf(const std::vector<std::string>& texts) { return Value::List(texts.begin(), texts.end()); }

// "Amazon.RequestBid" answers with "bid", a text.
class AmazonAds : public IAmazonAds {
 public:
  bool Initialize(const Options& options) override {
    const Value answer = Standins::Ask("Amazon.Initialize", Members{{"adNetwork", options.AdNetwork},
                                                                    {"logging", options.Logging},
                                                                    {"geoLocation", options.UseGeoLocation},
                                                                    {"mraidPolicy", options.MraidPolicy},
                                                                    {"mraidVersions", ListOf(options.MraidVersions)}});
    // Only a text under `fails` makes it false.
    return answer["fails"].Text().empty();
  }

  void RequestBid(const std::string& slotId, const std::string& slotKind,
                  std::function<void(const Bid&)> callback) override {
    Standins::Ask("Amazon.RequestBid", Members{{"slot", slotId}, {"kind", slotKind}}, [callback](const Value& answer) {
      const std::string& error = answer["fails"].Text();
      // The callback gets either the bid's text with an empty error, or an empty bid with error
      // code 1 and the script's reason.
      callback(error.empty() ? Bid{answer["bid"].Text(), {}} : Bid{"", MaxErrorInfo{1, error}});
    });
  }
};

// Its answers are ignored, so a scripted failure changes nothing for the caller.
class FacebookAdsAdapter : public IFacebookAdsAdapter {
 public:
  std::string Version() const override { return "0"; }
  void SetDataProcessingOptions(const std::vector<std::string>& options) override {
    Standins::Ask("FacebookAds.SetDataProcessingOptions", ListOf(options));
  }
  void Initialize() override { Standins::Ask("FacebookAds.Initialize"); }
};

}  // namespace

// A local static is made once, even if two threads ask for it first.
IAmazonAds& IAmazonAds::DefaultInstance() {
  static AmazonAds instance;
  return instance;
}

IFacebookAdsAdapter& IFacebookAdsAdapter::DefaultInstance() {
  static FacebookAdsAdapter instance;
  return instance;
}
