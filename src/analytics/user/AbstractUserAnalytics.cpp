/*
 * Holds the parts of the user analytics bases that need more than one line: timing a stay in the
 * background, telling new ids from known ones, and labelling conversion data.
 */
#include "analytics/user/AbstractUserAnalytics.h"

#include "sdk/data/SaveUtility.h"
#include "sdk/data/ValueUtility.h"

using Members = engine::Value::Members;

void AbstractUserAnalytics::SendAppForeground() {
  if (!_backgroundSince) return;
  // The exchange empties the mark, so a second foreground in a row sends nothing.
  const float seconds = float(Clock::Utc() - *std::exchange(_backgroundSince, std::nullopt));
  Send("app_fg", Members{{"time_in_bg", ValueUtility::RoundToDecimal(seconds, 2)}});
}

DataStatus AbstractUserIdAnalytics::CheckDataForChanges(std::string_view data, std::string_view name) const {
  const std::string key = KeyOf(name);
  const bool known = SaveUtility::HashExists(key);
  if (known && SaveUtility::GetHash(key) == SaveUtility::HashOf(data)) return DataStatus::NoChanges;
  // With an empty store, "a", "a", "b" give New, NoChanges, Changed.
  SaveUtility::SaveHash(key, data);
  return known ? DataStatus::Changed : DataStatus::New;
}

void AbstractConversionAnalytics::SendConversion(const std::string& serviceName, const EventProperties& data) {
  // Set first, so a "_service" field inside the data can't replace it.
  EventProperties properties = Members{{"_service", serviceName}};
  for (const auto& [key, value] : data.Fields())
    if (!properties.Find(key)) properties.Set(key, value);
  SendForced("conversion_info", std::move(properties));
}
