/*
 * Compares each set of conversion data with the hash of the last one passed on, and raises
 * OnConversionDataReceived if they differ.
 */
#include "analytics/appsflyer/AppsFlyerConversionSource.h"

#include "analytics/appsflyer/AppsFlyerEvents.h"
#include "analytics/deeplinks/LinkParameters.h"
#include "analytics/framework/AnalyticsParameters.h"
#include "engine/data/Preferences.h"
#include "sdk/data/SaveUtility.h"

static constexpr const char* HashKey = "TessaroSDK.AppsFlyer.ConversionHash";

AppsFlyerConversionSource::AppsFlyerConversionSource() {
  AppsFlyerEvents::ConversionDataSuccess.Add(this, &AppsFlyerConversionSource::OnConversionData);
}

void AppsFlyerConversionSource::Dispose() {
  AppsFlyerEvents::ConversionDataSuccess.Remove(this, &AppsFlyerConversionSource::OnConversionData);
}

void AppsFlyerConversionSource::OnConversionData(const engine::Value& data) {
  const EventProperties filtered = LinkParameters::SortedByCode(LinkParameters::WithoutAdvertisingIds(data.Fields()));
  // Data with nothing left after the filter end here, before the stored hash is touched.
  if (!filtered.Size()) return;

  std::string content;  // in the order received, and with the ids
  // "is_first_launch" is left out because it changes between starts though the source is the same.
  // The pairs are joined as "[key, value]", so the same pairs in another order count as a change.
  for (const auto& [key, value] : LinkParameters::Without(data.Fields(), "is_first_launch"))
    content += format("[{}, {}]", key, AnalyticsEventPropertiesEnricher::TextOf(value));
  if (SaveUtility::HashExists(HashKey) && SaveUtility::GetHash(HashKey) == SaveUtility::HashOf(content)) return;
  // Stored and flushed before the event, so that a program that ends in a handler does not pass
  // the same data on again at its next start.
  SaveUtility::SaveHash(HashKey, content);
  engine::Preferences::Flush();
  OnConversionDataReceived.Raise(*this, filtered);
}
