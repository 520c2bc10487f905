/*
 * Builds the advert events that carry more than the shared fields: the steps by which a
 * full-screen ad is destroyed, the interstitial that stands in for another ad, and the swap of a
 * rewarded video for an interstitial. Extra fields are gathered in a list and handed to the
 * inherited SendStep, or set on an EventProperties that goes to Send. ReasonOf words the reason in
 * both places, so the two events agree on its values.
 */
#include "analytics/velotrace/VeloAdsAnalytics.h"

#include "sdk/kernel/Logger.h"

using Members = engine::Value::Members;

namespace {

// The switch has no default, so a compiler that warns of unhandled enumerators can point at a new
// one. A value outside the enum falls through to the log and "Unknown". None is logged as an error
// too, yet a text still comes back and the event goes out.
const char* ReasonOf(AdReplacementType type) {
  switch (type) {
    case AdReplacementType::NoFill: return "no_fill";
    case AdReplacementType::Revenue: return "higher_ecpm";
    case AdReplacementType::None: Tessaro::Logger().LogError("None replacement type"); return "none";
  }
  Tessaro::Logger().LogError(format("Unknown replacement type: {}", int(type)));
  return "Unknown";
}

}  // namespace

void VeloMediationFullScreenAdsAnalytics::SendDestroyStep(std::string_view step, const AdActionParams& ad,
                                                          bool withError) const {
  Members more{{NumberParameter, ad.ShowInSessionCount}};
  // An empty unit id is left out instead of being sent blank, so the list has three or four
  // entries, and five or six with an error.
  if (!ad.AdUnitId().empty()) more.emplace_back(AdUnitIdParameter, ad.AdUnitId());
  more.emplace_back(CreativeIdParameter, ad.CreativeId);
  more.emplace_back(RevenueParameter, ad.Revenue());
  if (withError) {
    more.emplace_back(ErrorCodeParameter, ad.ErrorCode);
    more.emplace_back(ErrorMessageParameter, ad.ErrorMessage);
  }
  SendStep(step, ad, Including::AdNetwork, more);
}

EventProperties VeloMediationInterstitialAdsAnalytics::CreateParameters(const AdActionParams& ad,
                                                                        Including including) const {
  // The inherited fields come first and the reason is put on top. Without replacement data the
  // event stays as the base class made it.
  EventProperties properties = VeloMediationFullScreenAdsAnalytics::CreateParameters(ad, including);
  if (ad.AdReplacementData) properties.Set("replacement_reason", ReasonOf(ad.AdReplacementData->ReplacementType));
  return properties;
}

void VeloAdReplaceAnalytics::SendAdReplaced(const AdReplacementData& data) {
  // The event name and the two revenue keys are fixed to this one pair, so another combination is
  // dropped without a word.
  if (data.OriginalAdType != AdType::RewardedVideo || data.ReplacementAdType != AdType::Interstitial) return;
  EventProperties properties = Members{{"ad_network", data.ReplacementAdParams.AdNetworkName},
                                       {"placement", data.Placement},
                                       {"replacement_reason", ReasonOf(data.ReplacementType)},
                                       {"revenue_inter", data.ReplacementAdParams.Revenue()}};
  // Without the parameters of the original ad the key is missing, which is not the same as a
  // revenue of 0.
  if (data.OriginalAdParams) properties.Set("revenue_rewarded", data.OriginalAdParams->Revenue());
  Send("ad_reward_replaced_with_inter", std::move(properties));
}
