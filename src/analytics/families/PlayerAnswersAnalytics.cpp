/*
 * Passes tutorial steps and rating answers on to the providers of each family, whose Common
 * classes turn them into events. A service just spreads the notice; the event's name and
 * properties are set in the Common class, and the custom parameters go along beside them.
 */
#include "analytics/families/PlayerAnswersAnalytics.h"

using Custom = AnalyticsEventCustomParameters;
using Members = engine::Value::Members;

void TutorialAnalyticsService::NotifyTutorialStepCompleted(const std::string& step, const Custom& customParams) {
  NotifyProviders<ITutorialAnalytics>(&ITutorialNotices::NotifyTutorialStepCompleted, step, customParams);
}

void TutorialAnalyticsService::NotifyTutorialStepSkipped(const std::string& step, const Custom& customParams) {
  NotifyProviders<ITutorialAnalytics>(&ITutorialNotices::NotifyTutorialStepSkipped, step, customParams);
}

void CommonTutorialAnalytics::NotifyTutorialStepCompleted(const std::string& step, const Custom& customParams) {
  Send("tutorial", Members{{"step", step}}, customParams);
}

void CommonTutorialAnalytics::NotifyTutorialStepSkipped(const std::string& step, const Custom& customParams) {
  // Skipped steps share the "step" property with completed ones and are told apart by the event's
  // name.
  Send("tutorial_skip", Members{{"step", step}}, customParams);
}

void RateUsAnalyticsService::NotifyRateUs(const std::string& placement, int rateResult, const Custom& customParams) {
  NotifyProviders<IRateUsAnalytics>(&IRateUsNotices::NotifyRateUs, placement, rateResult, customParams);
}

void CommonRateUsAnalytics::NotifyRateUs(const std::string& placement, int rateResult, const Custom& customParams) {
  // The result goes out as a whole number, not as text.
  Send("rate_us", Members{{"placement", placement}, {"rate_result", rateResult}}, customParams);
}
