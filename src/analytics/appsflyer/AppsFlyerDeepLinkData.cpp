/*
 * Reads a link and its parts out of the loose data of a deep link, and turns the record into JSON
 * and back. The Try methods report by their result whether something was found. Scheme, host and
 * path share one path through TryGetPart, which falls back on parsing "link".
 */
#include "analytics/appsflyer/AppsFlyerDeepLinkData.h"

#include "sdk/data/JsonUtility.h"
#include "sdk/data/ValueUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

using engine::Value;

namespace {

// Leaves `text` alone if the key holds no text. An empty text counts as found.
bool TryGetText(const Value& data, std::string_view key, std::string& text) {
  if (!data[key].IsText()) return false;
  text = data[key].Text();
  return true;
}

template <class PartOfUri>
bool TryGetPart(const Value& data, std::string_view key, PartOfUri partOfUri, std::string& part) {
  if (TryGetText(data, key, part)) return true;
  Uri uri;
  if (!AppsFlyerDeepLinkData::TryGetLinkUri(data, uri)) return false;
  part = std::invoke(partOfUri, uri);
  return true;
}

bool Refuse(std::string_view why) {
  Tessaro::Logger().LogError(why);
  return false;
}

}  // namespace

std::optional<std::string> AppsFlyerDeepLinkData::DeepLinkValue() const {
  std::string value;
  return TryGetTypedValue(ValueKey, value) ? std::optional(value) : std::nullopt;
}

// While the flag is off the call has no effect, so whoever wants the update heard must clear the
// flag afterwards, not before.
void AppsFlyerDeepLinkData::InvokeUpdated() {
  if (_isCanBeUpdated) MutableDeepLinkData::InvokeUpdated();
}

bool AppsFlyerDeepLinkData::TryGetLink(const Value& data, std::string& link) { return TryGetText(data, "link", link); }

// If the link can't be parsed, `uri` keeps its old value.
bool AppsFlyerDeepLinkData::TryGetLinkUri(const Value& data, Uri& uri) {
  const std::optional<Uri> parsed = Uri::Parse(data["link"].Text());
  if (parsed) uri = *parsed;
  return parsed.has_value();
}

bool AppsFlyerDeepLinkData::TryGetScheme(const Value& data, std::string& scheme) {
  return TryGetPart(data, "scheme", &Uri::Scheme, scheme);
}

bool AppsFlyerDeepLinkData::TryGetHost(const Value& data, std::string& host) {
  return TryGetPart(data, "host", &Uri::Host, host);
}

bool AppsFlyerDeepLinkData::TryGetPath(const Value& data, std::string& path) {
  return TryGetPart(data, "path", &Uri::LocalPath, path);
}

std::string AppsFlyerDeepLinkData::ToJsonString() const {
  return JsonUtility::Serialize(Value::Members{{"IsCanBeUpdated", _isCanBeUpdated}, {"Data", Data()}});
}

bool AppsFlyerDeepLinkData::TrySetParametersFromJsonString(std::string_view json, AppsFlyerDeepLinkData* data) {
  if (!data) return Refuse("Provided null instead of AppsFlyerDeepLinkData");
  if (ValueUtility::Trim(json).empty())
    return Refuse("Provided null instead of json for parsing AppsFlyerDeepLinkData");
  const Value stored = JsonUtility::Deserialize(json);
  if (!stored.IsObject()) return Refuse("Failed to parse AppsFlyerDeepLinkData");
  // Both members are tested before either is written, so a bad text can't leave the record half
  // changed. This refusal is not logged.
  if (!stored["IsCanBeUpdated"].IsBool() || !stored["Data"].IsObject()) return false;
  data->SetIsCanBeUpdated(stored["IsCanBeUpdated"].Bool());
  data->SetData(stored["Data"].Fields());
  return true;
}
