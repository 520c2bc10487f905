#pragma once

#include "analytics/user/AbstractUserAnalytics.h"

class VelotraceService;

// Velotrace alone hears how long the SDK took to start, what the player has consented to, and his ids: each id once,
// and again when it has changed.
class VelotraceUser : public AbstractUserAnalytics, public AbstractUserIdAnalytics {
 public:
  explicit VelotraceUser(VelotraceService& service);  // takes over what older versions have stored

  void SendAppsFlyerID(const std::string& id) override;
  void SendFirebaseID(const std::string& id) override;
  void SendCmpClosed(const CmpInfo& info) override;
  void SendTessaroSdkInitialized(const TessaroInitInfo& initInfo) override;
  void SendAppForeground() override {}

 protected:
  std::string SaveKeyPrefix() const final { return "Velotrace"; }

 private:
  void SendId(std::string_view hashName, const std::string& eventName, const char* property, const std::string& id);

  VelotraceService& _service;
};
