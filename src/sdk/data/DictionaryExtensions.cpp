/*
 * Adds report parameters to a map and logs an error for a missing one that isn't optional.
 */
#include "sdk/data/DictionaryExtensions.h"

#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

static void LogEmpty(const std::string& key, bool isOptional) {
  if (!isOptional) Tessaro::Logger().LogError("Parameter " + key + " was empty. It cannot be null or empty.");
}

void DictionaryExtensions::AddIfNotEmpty(engine::Value& map, const std::string& key, const engine::Value& value,
                                         bool isOptional) {
  // Only null and empty text count as missing; 0, false and empty lists are added.
  if (value.IsNull() || (value.IsText() && value.Text().empty())) LogEmpty(key, isOptional);
  else map.Set(key, value);
}

void DictionaryExtensions::AddIfNotEmptyOrMinusOne(engine::Value& map, const std::string& key, std::optional<int> value,
                                                   bool isOptional) {
  if (!value) LogEmpty(key, isOptional);
  // Set in either case: a missing value is sent as -1, even after the error.
  map.Set(key, value.value_or(-1));
}
