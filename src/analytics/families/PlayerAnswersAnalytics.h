/*
 * Declares two families built alike: a notices interface, two empty interfaces derived from it for
 * the service and the provider side, a service that spreads the notices and a Common class that
 * sends them as events. The classes add no fields of their own, so they remember nothing from one
 * notice to the next.
 */
#pragma once

#include "analytics/framework/AnalyticsFamily.h"

// Two small families: the steps of tutorials, and what the player answers when he is asked for stars.

class ITutorialNotices {
 public:
  // Virtual, so that a service or provider can be deleted through the interface.
  virtual ~ITutorialNotices() = default;
  virtual void NotifyTutorialStepCompleted(const std::string& step,
                                           const AnalyticsEventCustomParameters& customParams) = 0;
  virtual void NotifyTutorialStepSkipped(const std::string& step,
                                         const AnalyticsEventCustomParameters& customParams) = 0;
};
class ITutorialAnalyticsService : public ITutorialNotices {};
// Kept apart from the service's interface, so a service isn't taken for a provider, though both
// have the same methods.
class ITutorialAnalytics : public ITutorialNotices {};

class TutorialAnalyticsService : public ITutorialAnalyticsService {
 public:
  void NotifyTutorialStepCompleted(const std::string& step,
                                   const AnalyticsEventCustomParameters& customParams) override;
  void NotifyTutorialStepSkipped(const std::string& step, const AnalyticsEventCustomParameters& customParams) override;
};

// Both bases matter: ProviderAnalytics gives Send, and ITutorialAnalytics makes the class a target
// of the tutorial notices.
class CommonTutorialAnalytics : public ProviderAnalytics, public ITutorialAnalytics {
 public:
  using ProviderAnalytics::ProviderAnalytics;
  void NotifyTutorialStepCompleted(const std::string& step,
                                   const AnalyticsEventCustomParameters& customParams) override;
  void NotifyTutorialStepSkipped(const std::string& step, const AnalyticsEventCustomParameters& customParams) override;
};

class IRateUsNotices {
 public:
  virtual ~IRateUsNotices() = default;
  virtual void NotifyRateUs(const std::string& placement, int rateResult,
                            const AnalyticsEventCustomParameters& customParams) = 0;
};
class IRateUsAnalyticsService : public IRateUsNotices {};
// The type by which RateUsAnalyticsService names its receivers to NotifyProviders.
class IRateUsAnalytics : public IRateUsNotices {};

class RateUsAnalyticsService : public IRateUsAnalyticsService {
 public:
  void NotifyRateUs(const std::string& placement, int rateResult,
                    const AnalyticsEventCustomParameters& customParams) override;
};

class CommonRateUsAnalytics : public ProviderAnalytics, public IRateUsAnalytics {
 public:
  using ProviderAnalytics::ProviderAnalytics;
  void NotifyRateUs(const std::string& placement, int rateResult,
                    const AnalyticsEventCustomParameters& customParams) override;
};
