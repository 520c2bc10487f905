#pragma once

#include <map>
#include <string>

struct AdRevenueData;

// The attribution service, as the game and the SDK know it. What implements it is an IAnalytics as well, and takes
// events as that.
class IAppsFlyerAnalytics {
 public:
  virtual ~IAppsFlyerAnalytics() = default;
  virtual std::string GetUserId() const = 0;  // may be empty at first
  virtual void SendAdRevenue(const AdRevenueData& revenue,
                             const std::map<std::string, std::string>& additionalData = {}) = 0;
};
