#pragma once

#include <map>

#include "sdk/ads/mediation/IMaxSdk.h"

struct CustomAdapterRequestAdData;

// Asks a marketplace for a bid before each load, and hands its answer to the mediation service.
class ICustomAdapter {
 public:
  virtual ~ICustomAdapter() = default;
  virtual void Initialize() = 0;
  virtual void RequestBid(AdType type, const std::string& adUnitId) = 0;  // nothing while one of that type is open
  virtual bool IsRequesting(AdType type) const = 0;                       // never for long
};

class AmazonAdsAdapter : public ICustomAdapter {
 public:
  static constexpr int LeastApiLevel = 26;
  static constexpr float BidTimeout = 3;  // real seconds

  void Initialize() override;
  void RequestBid(AdType type, const std::string& adUnitId) override;
  bool IsRequesting(AdType type) const override;

 private:
  Routine Request(CustomAdapterRequestAdData request, std::string slotId, std::string slotKind);

  std::map<AdType, RoutineHandle> _requests;
};
