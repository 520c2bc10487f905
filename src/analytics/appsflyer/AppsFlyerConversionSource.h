#pragma once

#include "analytics/user/UserAnalyticsService.h"

// The attribution service tells at every start where the installation came from. This passes it on only when it has
// changed, sorted and without advertising ids.
class AppsFlyerConversionSource : public IConversionSource {
 public:
  AppsFlyerConversionSource();
  ~AppsFlyerConversionSource() override { Dispose(); }
  std::string ServiceName() const override { return "AppsFlyer"; }
  void Dispose();  // it hears no more

 private:
  void OnConversionData(const engine::Value& data);
};
