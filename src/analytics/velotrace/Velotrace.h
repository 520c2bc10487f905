#pragma once

#include <map>

#include "analytics/framework/IAnalytics.h"
#include "analytics/velotrace/IVelotracePlatform.h"

// The client of the Velotrace analytics service: it writes properties as JSON in plain ASCII, logs what it does if it
// is asked to, and hands everything on to the platform.
class Velotrace {
 public:
  explicit Velotrace(IVelotracePlatform& platform = IVelotracePlatform::DefaultInstance());

  void SetLibraryName(const std::string& name);
  void Init(const std::string& apiKey);  // the key is never logged
  void EnableLog(bool value);            // at first it is on in a debug build only
  void SetServer(const std::string& value);
  void SetPrivacyRestrictionCoppa(bool value);
  void SetMinTimeBetweenSessionsMillis(int64_t milliseconds);
  void SetTrackingOptions(const std::optional<std::map<std::string, bool>>& options);  // nothing without any

  void SendEvent(const std::string& evt);
  void SendEvent(const std::string& evt, const EventProperties& properties);  // none go as "{}"
  void SendEvent(const std::string& evt, const EventProperties& properties, bool outOfSession);
  void ForceSendEvents();

  // What the events from now on belong to.
  void SetAppsFlyerId(const std::string& id);
  void SetAbProperties(const std::string& remoteServiceAbbreviation,
                       const std::map<std::string, std::string>& properties);
  void RemoveAbProperties();
  void SetGameLevelNumber(int level, std::optional<int> stage = {});

 private:
  template <class... Parts>
  void Log(std::string_view pattern, const Parts&... parts) const;

  IVelotracePlatform& _velotrace;
  bool _isLogEnabled;
};
