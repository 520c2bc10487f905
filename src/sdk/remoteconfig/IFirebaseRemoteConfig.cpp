/*
 * Reads the text of a Firebase value as a truth value, a whole number or a decimal number, with
 * false or 0 for what doesn't fit.
 */
#include "sdk/remoteconfig/IFirebaseRemoteConfig.h"

#include <algorithm>

#include "sdk/data/ValueUtility.h"

bool IFirebaseRemoteConfig::ConfigValue::BooleanValue() const {
  // Compared without regard to case, so "TRUE" counts too.
  constexpr std::string_view Yes[] = {"1", "true", "t", "yes", "y", "on"};
  return std::any_of(std::begin(Yes), std::end(Yes),
                     [this](std::string_view yes) { return engine::EqualsIgnoreCase(yes, StringValue); });
}

int64_t IFirebaseRemoteConfig::ConfigValue::LongValue() const {
  return ValueUtility::ParseWhole(StringValue).value_or(0);
}
double IFirebaseRemoteConfig::ConfigValue::DoubleValue() const {
  return ValueUtility::ParseNumber(StringValue).value_or(0);
}
