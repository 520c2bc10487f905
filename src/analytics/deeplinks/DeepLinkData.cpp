/*
 * Reads typed values from a link's record and carries out the changes that its service makes to
 * it. The data and the activated flag are separate: setting or clearing data doesn't touch the
 * flag.
 */
#include "analytics/deeplinks/DeepLinkData.h"

#include "analytics/deeplinks/LinkParameters.h"
#include "analytics/framework/AnalyticsParameters.h"
#include "sdk/data/EnumerationsUtility.h"
#include "sdk/data/JsonUtility.h"

bool IDeepLinkData::TryGetTypedValue(std::string_view key, std::string& value) const {
  // When the key is missing or its value is of another kind, the caller's variable keeps what it
  // held.
  if (!Data()[key].IsText()) return false;
  value = Data()[key].Text();
  return true;
}

bool IDeepLinkData::TryGetTypedValue(std::string_view key, bool& value) const {
  if (!Data()[key].IsBool()) return false;
  value = Data()[key].Bool();
  return true;
}

bool IDeepLinkData::TryGetTypedValue(std::string_view key, int64_t& value) const {
  if (!Data()[key].IsInteger()) return false;
  value = Data()[key].Int64();
  return true;
}

bool IDeepLinkData::TryGetTypedValue(std::string_view key, double& value) const {
  // Whole numbers are left to the int64_t overload: 5.5 is taken here, while an integer 5 gives
  // false.
  if (!Data()[key].IsNumber() || Data()[key].IsInteger()) return false;
  value = Data()[key].Double();
  return true;
}

std::string MutableDeepLinkData::ToString() const {
  return format("[DeepLinkData: Type: {}, IsActivated: {}, Data: {}]", EnumerationsUtility::GetName(_type),
                AnalyticsEventPropertiesEnricher::TextOf(_isActivated), JsonUtility::Serialize(MutableData));
}

void MutableDeepLinkData::SetAndSortData(const engine::Value::Members& data) {
  // Sorting also merges keys that differ only in case, so fewer entries may be stored than were
  // given.
  MutableData = LinkParameters::SortedAsWords(data);
}

void MutableDeepLinkData::InvokeActivated() {
  // The flag is set before the event, so a subscriber that asks IsActivated during it gets true.
  _isActivated = true;
  Activated.Raise();
}

void MutableDeepLinkData::Dispose() {
  // Only the subscribers go; the data and the activated flag stay readable.
  Activated.Clear();
  Updated.Clear();
}
