#pragma once

#include "analytics/framework/AbstractAnalyticsService.h"

class IConsentManager;
class LoggingSettings;
class MainThreadDispatcher;

class IFirebaseAnalytics {
 public:
  using IdCallback = std::function<void(const std::string& id)>;

  virtual ~IFirebaseAnalytics() = default;
  Event<> OnFirebaseDependenciesReady;
  // Calls back on the main thread, and only with an id that isn't blank.
  virtual void RequestAnalyticsInstanceIdAsync(IdCallback callback) = 0;
};

// The adapter of Firebase Analytics, which takes whole numbers and doubles as they are and all else as texts. It starts
// once Firebase has all that it depends on. Consent is granted here only for a player who is known not to need asking;
// for all others Firebase reads the consent platform's answers itself.
class FirebaseAnalyticsService : public AbstractAnalyticsService, public IFirebaseAnalytics {
 public:
  std::string ServiceName() const override { return "Firebase"; }
  void ResolveDependencies(ServiceLocator& locator) override;
  void Initialize(bool isTrackingEnabled) override;
  void RequestAnalyticsInstanceIdAsync(IdCallback callback) override;

  // For a consent platform whose answers Firebase doesn't read: each new one is handed over. Ours needs none of this.
  void FollowConsentUpdates(IConsentManager& consent);

 protected:
  void OnInitialized() override;
  void SendEventToService(const std::string& eventName, const EventProperties& properties, bool force) override;

 private:
  Routine CheckDependencies();
  Routine RequestInstanceId(IdCallback callback);
  void SetLogLevel() const;
  void SetCollectionEnabled(bool enabled) const;
  void OnConsentStatusUpdate();

  Ref<MainThreadDispatcher> _dispatcher;
  const LoggingSettings* _loggingSettings = nullptr;
};
