#pragma once

#include "engine/data/Value.h"
#include "sdk/ads/AdTypes.h"

struct AdReplacementData;

// What a mediation service knows of an advert.
struct MediationAdActionParams {
  std::string AdUnitId, AdFormatName, CountryCode;
  double Revenue = 0;                           // US dollars
  engine::Value::Members ImpressionParameters;  // only in the notice of an impression
};

// What the publisher knows of an advert for another of his games.
struct CrossPromoAdActionParams {
  std::string CreativeName, CampaignName, PlatformAppId;
};

// One notice about an advert: it was asked for, loaded, shown, closed.
struct AdActionParams {
  ::AdType AdType = ::AdType::None;
  AdActionResultType ActionResultType = AdActionResultType::Success;
  int ErrorCode = 0;
  std::string ErrorMessage;
  std::string MediationName, AdNetworkName, Placement, CreativeId;
  int RetryCount = 0, ShowInSessionCount = 0, ShowInLifetimeCount = 0;  // see AdvertisingShowCounter
  std::shared_ptr<const ::AdReplacementData> AdReplacementData;         // while it stands in for another type
  std::optional<MediationAdActionParams> Mediation;                     // none when it came another way
  std::optional<CrossPromoAdActionParams> CrossPromo;

  std::string AdTypeName() const;  // "video", "interstitial" or "banner"
  std::string AdUnitId() const { return Mediation ? Mediation->AdUnitId : ""; }
  double Revenue() const { return Mediation ? Mediation->Revenue : 0; }
};

// An advert that is shown in the place of the type that was asked for.
struct AdReplacementData {
  std::string Placement;
  AdType OriginalAdType = AdType::None, ReplacementAdType = AdType::None;
  AdReplacementType ReplacementType = AdReplacementType::None;
  std::optional<AdActionParams> OriginalAdParams;  // as loaded; none when nothing was
  AdActionParams ReplacementAdParams;
};

// A request to show one.
struct AdShowParameters {
  AdShowParameters(std::string placement, AdResultCallback resultCallback)
      : Placement(std::move(placement)), ResultCallback(std::move(resultCallback)) {}

  std::string Placement;  // names the place in the game, for reports
  AdResultCallback ResultCallback;
  std::shared_ptr<const ::AdReplacementData> AdReplacementData;
  engine::Value::Members AdditionalData;
};
