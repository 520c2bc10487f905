#pragma once

#include "analytics/appsflyer/AppsFlyerEvents.h"
#include "analytics/appsflyer/AppsFlyerListener.h"
#include "engine/data/Preferences.h"
#include "tests/analytics/Providers.h"

// The test speaks for the attribution SDK.
inline IAppsFlyerCallbacks& Callbacks() { return dynamic_cast<IAppsFlyerCallbacks&>(Service<IAppsFlyerListener>()); }
inline void TellConversion(const std::string& json) { Callbacks().OnConversionDataSuccess(json); }
inline void TellLink(const DeepLinkResult& result) { IAppsFlyerSdk::DefaultInstance().DeepLinkReceived.Raise(result); }

// Starts with an SDK that tells nothing by itself.
inline void StartUntold() {
  Script("AppsFlyer.Start", R"({ "never": true })");
  StartQuietly();
}

inline void LogEverything() {
  Log::SetLeast(LogLevel::Warning);
  Tessaro::Logger().SetLogLevel(ILogger::Level::Info);
}
