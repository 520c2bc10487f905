/*
 * Declares what a provider can implement to hear of the player, of his ids and of conversions,
 * with a base class for each. The bases for user events and conversions send through
 * ProviderAnalytics, while the one for ids only helps to detect changes and leaves the sending to
 * its subclasses.
 */
#pragma once

#include "analytics/framework/AnalyticsFamily.h"

class CmpInfo;
class UserAnalyticsInfo;
struct TessaroInitInfo;

// What a service enters to hear of the player and his device, of his ids, and of where he came from.

class IUserAnalytics {
 public:
  virtual ~IUserAnalytics() = default;
  virtual void SendUserInfo(const UserAnalyticsInfo& info, const EventProperties& data) = 0;
  virtual void SendAppBackground() = 0;
  virtual void SendAppForeground() = 0;
  virtual void SendTessaroSdkInitialized(const TessaroInitInfo& initInfo) = 0;
  virtual void SendCmpClosed(const CmpInfo& info) = 0;
  virtual void SendTryShowUpdateCmp(int formNumber) = 0;
};

class AbstractUserAnalytics : public ProviderAnalytics, public IUserAnalytics {
 public:
  using ProviderAnalytics::ProviderAnalytics;
  // The info object is ignored here, as the data already holds its facts as properties. A provider
  // that needs more can override this.
  void SendUserInfo(const UserAnalyticsInfo&, const EventProperties& data) override {
    SendForced("application_start", data);
  }
  // A second call with no foreground between them moves the mark, so the time counts from the
  // latest one.
  void SendAppBackground() override { _backgroundSince = Clock::Utc(); }
  void SendAppForeground() override;  // only after a time in the background
  void SendTessaroSdkInitialized(const TessaroInitInfo&) override {}
  void SendCmpClosed(const CmpInfo&) override {}
  void SendTryShowUpdateCmp(int) override {}

 private:
  // In seconds of Clock::Utc; empty unless a stay in the background is still to be reported.
  std::optional<double> _backgroundSince;
};

class IUserIdAnalytics {
 public:
  virtual ~IUserIdAnalytics() = default;
  virtual void SendFirebaseID(const std::string& id) = 0;
  virtual void SendAppsFlyerID(const std::string& id) = 0;
};

// New means that no hash was stored under the name; Changed means that a different one was.
enum class DataStatus { NoChanges = 0, New = 1, Changed = 2 };

class AbstractUserIdAnalytics : public IUserIdAnalytics {
 protected:
  virtual std::string SaveKeyPrefix() const = 0;
  // Prefix "X" and name "id" give "Tessaro.Analytics.X.id". Altering the prefix or this pattern
  // makes ids that were already stored count as New again.
  std::string KeyOf(std::string_view name) const { return format("Tessaro.Analytics.{}.{}", SaveKeyPrefix(), name); }
  // Against the hash that is stored under this name, which it then replaces.
  DataStatus CheckDataForChanges(std::string_view data, std::string_view name) const;
};

class IConversionAnalytics {
 public:
  virtual ~IConversionAnalytics() = default;
  virtual void SendConversion(const std::string& serviceName, const EventProperties& data) = 0;
};

class AbstractConversionAnalytics : public ProviderAnalytics, public IConversionAnalytics {
 public:
  using ProviderAnalytics::ProviderAnalytics;
  void SendConversion(const std::string& serviceName, const EventProperties& data) override;
};
