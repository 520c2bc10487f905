/*
 * Sends one round of tutorial, rating, remote config, service response and economics events
 * through their notifiers and compares the exact lines that a recorder receives. Each family wraps
 * the same recorder and has to be entered before its notifier reaches it. The economics part also
 * depends on order, because a balance that has been set is attached to later events.
 */
#include "analytics/families/EconomicsAnalytics.h"
#include "analytics/families/PlayerAnswersAnalytics.h"
#include "analytics/families/ServicesAnalytics.h"
#include "analytics/gameevents/CommonEvents.h"
#include "tests/analytics/Recorder.h"

using SmallFamilies = FamiliesTest;

TEST_F(SmallFamilies, WordTheirEventsForTheServicesThatHaveEntered) {
  // Comes before the family has entered, so it must neither fail nor be kept for later: the one
  // rate_us line expected below is the one from the menu.
  CommonEvents::NotifyRateUs("nobody listens", 1);
  Recorder service;
  CommonTutorialAnalytics tutorial(service);
  CommonRateUsAnalytics stars(service);
  AbstractRemoteConfigAnalytics remotes(service);
  AbstractServicesResponseAnalytics responses(service);
  AbstractEconomicsAnalytics economics(service);
  Enter<ITutorialAnalytics>(tutorial);
  Enter<IRateUsAnalytics>(stars);
  Enter<IRemoteConfigAnalytics>(remotes);
  Enter<IServiceResponseAnalytics>(responses);
  Enter<IEconomicsAnalytics>(economics);

  CommonEvents::NotifyTutorialStepCompleted("hold",
                                            CommonEvents::Custom().Set("try", 2, AnalyticsServicesMask::Velotrace));
  // The same parameter as in the step before, but masked for Firebase. This recorder gets values
  // masked for Velotrace, so try is missing from the tutorial_skip line.
  CommonEvents::NotifyTutorialStepSkipped("drag",
                                          CommonEvents::Custom().Set("try", 2, AnalyticsServicesMask::Firebase));
  CommonEvents::NotifyRateUs("menu", 4);
  Get<IRemoteConfigAnalyticsService>().SendRemotesResponse("FBS", {{"k", "v"}});
  Get<IRemoteConfigAnalyticsService>().SendRemotesResponseError("FBS", "offline");
  // Code 200 yields no line, while 0 does. Empty request name and message are left out of the
  // event instead of being sent as empty texts.
  for (int code : {200, 0}) Get<IServiceResponseAnalyticsService>().SendResponseFromService("AF", "", code, "");
  Get<IServiceResponseAnalyticsService>().SendResponseFromService("AF", "start", 404, "gone");
  EconomicsEvents::SendVirtualCurrencyEarn({"money", "pay", "win", 300, 300, "soft"});
  // Set between the two events on purpose: the earning has no balance field, the spending carries
  // {"money":50}.
  EconomicsEvents::SetCurrenciesBalance({{"money", 50}});
  EconomicsEvents::SendVirtualCurrencySpend({"money", "gun", "shop", 50, 250, "soft"});
  EXPECT_EQ(service.Take(),
            (Lines{R"(tutorial {"step":"hold","try":2})", R"(tutorial_skip {"step":"drag"})",
                   R"(rate_us {"placement":"menu","rate_result":4})",
                   R"(remote_config_response {"source":"FBS","config_params":{"k":"v"}})",
                   R"(remote_config_response_error {"source":"FBS","error_type":"offline"})",
                   R"(service_response {"service_name":"AF","code":0})",
                   R"(service_response {"service_name":"AF","request_name":"start","code":404,"message":"gone"})",
                   R"(virtual_currency_earn {"name":"money","category":"pay","placement":"win",)"
                   R"("current_value":300,"value":300,"type":"soft"})",
                   R"(virtual_currency_spend {"name":"money","category":"gun","placement":"shop",)"
                   R"("current_value":50,"value":250,"type":"soft","balance":{"money":50}})"}));
}
