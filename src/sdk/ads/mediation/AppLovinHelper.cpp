/*
 * Connects the native ad helper with the ad sources, and reports the mediation tests to the
 * analytics. Initialize listens for JSON from the native side, defers it with Frame::Later, parses
 * it and raises AdInfoReported, which AppLovinFullScreenSource listens to. AppLovinAbTestHandler
 * hears of loaded ads through AppLovinSource::NoteLoaded and keeps the first test name for each ad
 * unit.
 */
#include "sdk/ads/mediation/AppLovinHelper.h"

#include "engine/scene/Frame.h"
#include "sdk/abtests/AbTests.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

// --- AppLovinHelper --------------------------------------------------------------------------------------------------
void AppLovinHelper::Initialize(bool logging) {
  IMaxAdHelper& native = IMaxAdHelper::DefaultInstance();
  native.SetLoggingEnabled(logging);
  native.SetAdInfoListener([this](const std::string& json) {
    // The text is copied into the lambda because the reference can't be relied on after the
    // listener's call has ended.
    engine::Frame::Later([this, json] {
      AdType type;
      MaxAdInfo info;
      if (TryParseAdInfo(json, type, info)) AdInfoReported.Raise(type, info);
      else Tessaro::Logger().LogWarning(format("[AppLovinHelper] Unreadable ad info of {} bytes", json.size()));
    });
  });
}

IMaxAdHelper::DestroyResult AppLovinHelper::TryDestroyAd(AdType type, const std::string& adUnitId) {
  IMaxAdHelper& native = IMaxAdHelper::DefaultInstance();
  // Any type but RewardedVideo is treated as an interstitial, so callers must not pass Banner.
  return type == AdType::RewardedVideo ? native.TryDestroyRewardedAd(adUnitId)
                                       : native.TryDestroyInterstitialAd(adUnitId);
}

bool AppLovinHelper::TryParseAdInfo(std::string_view json, AdType& type, MaxAdInfo& info) {
  engine::Value read;
  try {
    read = engine::ReadJson(json);
  } catch (const std::runtime_error&) {
    return false;
  }
  const std::string& typeName = read["custom_adType"].Text();
  if (typeName != "rewarded" && typeName != "interstitial") return false;
  type = typeName == "rewarded" ? AdType::RewardedVideo : AdType::Interstitial;
  // Clears whatever the caller's object held, since fields such as TestName and Placement aren't
  // read from the JSON.
  info = {};
  info.AdUnitId = read["adUnitId"].Text();
  info.AdFormat = read["adFormat"].Text();
  info.NetworkName = read["networkName"].Text();
  info.NetworkPlacement = read["networkPlacement"].Text();
  info.CreativeId = read["creativeId"].Text();
  info.Revenue = read["revenue"].Double();
  return true;
}

// --- AppLovinAbTestHandler -------------------------------------------------------------------------------------------
void AppLovinAbTestHandler::OnAdLoaded(const MaxAdInfo& info) {
  if (info.TestName.empty() || engine::EqualsIgnoreCase(info.TestName, "control")) return;
  // emplace leaves an existing entry alone: a unit first heard with A and later with B keeps A,
  // logs the warning and sends nothing more to the analytics.
  auto [known, isNew] = _groups.emplace(info.AdUnitId, info.TestName);
  if (known->second != info.TestName)
    Tessaro::Logger().LogWarning(
        format("[AppLovin][AppLovinAbTestHandler] Trying to set a different value for AdUnitId: {}. OldValue: {}. "
               "New Value: {}",
               info.AdUnitId, known->second, info.TestName));
  auto* analytics = Tessaro::ServiceLocator().Resolve<IAbTestsAnalyticsService>();
  if (isNew && analytics) analytics->SetAbProperties("AL", {{info.AdUnitId + "_TestName", info.TestName}});
}
