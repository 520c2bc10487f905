/*
 * Supplies the filter texts that hold until other values arrive, and ties each text to the name it
 * has in the data.
 */
#include "sdk/abtests/FilterData.h"

FilterData::FilterData() {
  AppMetricaAnalyticsFilter = AppsFlyerAnalyticsFilter = FirebaseAnalyticsFilter = R"({"BlockedEvents":[""]})";
  // The compiler joins these pieces into one string. The comma at the end of a piece belongs to
  // the JSON, so a new line of names needs one too.
  VelotraceFilter =
      R"({"BlockedEvents":["ad_banner_request","ad_inter_request","ad_inter_response","ad_inter_try_show","ad_inter_needed",)"
      R"("ad_reward_request","ad_reward_response","ad_reward_try_show","custom_ad_banner_request","custom_ad_banner_response",)"
      R"("custom_ad_reward_request","custom_ad_reward_response","custom_ad_inter_request","custom_ad_inter_response",)"
      R"("screen_show","screen_action","cmp_choice","anr_detected","anr_false_positive_detected",)"
      R"("remote_config_request","remote_config_response","remote_config_response_error","remote_config_update"]})";
}

// The names in the data differ from the members' names. A member can be renamed freely, but a
// changed string no longer matches existing data.
void FilterData::Describe(Type<FilterData>& type) {
  type.Field("AMEventsFilter", &FilterData::AppMetricaAnalyticsFilter);
  type.Field("AFEventsFilter", &FilterData::AppsFlyerAnalyticsFilter);
  type.Field("FBSEventsFilter", &FilterData::FirebaseAnalyticsFilter);
  type.Field("VeloEventsFilter", &FilterData::VelotraceFilter);
}
