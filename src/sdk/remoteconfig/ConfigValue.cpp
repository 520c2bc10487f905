/*
 * Keeps a configuration value as text and parses that text anew for each type asked for, with a
 * fallback where it doesn't fit.
 */
#include "sdk/remoteconfig/ConfigValue.h"

#include <algorithm>

#include "engine/device/Crypto.h"
#include "sdk/data/ValueUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

ConfigValue::ConfigValue(engine::Value value) : Value(std::move(value)) {
  // Text is taken without quotes, so the number 5 and the text "5" both read as 5.
  if (Value.IsText()) StringValue = Value.Text();
  else if (!Value.IsNull()) StringValue = engine::WriteJson(Value);
}

bool ConfigValue::BoolValue() const { return ValueUtility::ParseBool(StringValue).value_or(false); }
int64_t ConfigValue::LongValue() const { return ValueUtility::ParseWhole(StringValue).value_or(0); }

int ConfigValue::IntValue() const {
  int64_t value = LongValue();
  // Too large a number gives 0, not a cut-off one: 3000000000 becomes 0.
  return std::in_range<int>(value) ? int(value) : 0;
}

double ConfigValue::DoubleValue() const {
  std::string text = StringValue;
  // Accepts a decimal comma: "0,5" is 0.5, but "1,234" is 1.234.
  std::replace(text.begin(), text.end(), ',', '.');
  return ValueUtility::ParseNumber(text).value_or(0);
}

std::vector<uint8_t> ConfigValue::BytesValue() const {
  try {
    return engine::Crypto::FromBase64(StringValue);
  } catch (const std::exception&) {
    Tessaro::Logger().LogError("\"" + StringValue + "\" cannot be parsed to BytesArray, returning empty array");
    return {};
  }
}

std::optional<int> ConfigValue::GetEnum(std::span<const EnumName> names) const {
  // Names must match exactly, capitals included.
  for (const EnumName& each : names)
    if (each.Name == StringValue) return each.Value;
  return {};
}
