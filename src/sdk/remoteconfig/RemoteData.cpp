/*
 * Fills records from remote values and registers the record classes that a text asset names. Fill
 * walks the fields a class describes and looks each name up as a key, so a record needs no reading
 * code of its own.
 */
#include "sdk/remoteconfig/RemoteData.h"

#include "analytics/performance/PerformanceAnalyticsSettings.h"
#include "sdk/abtests/AbTestData.h"
#include "sdk/abtests/FilterData.h"
#include "sdk/texts/TextAsset.h"

namespace {

struct Class {
  std::string_view Name;
  void (*RegisterInstance)();
};
// A name in the asset that isn't in this table is passed over silently, and its class stays
// unbound.
const Class Classes[] = {
    {"AbTestData", &AbTestData::RegisterInstance},
    {"FilterData", &FilterData::RegisterInstance},
    {"PerformanceAnalyticsRemotes", &PerformanceAnalyticsRemotes::RegisterInstance},
};

// The casts check nothing: at must point to a field of just the type that field.Kind tells.
void Take(const engine::Field& field, void* at, const ConfigValue& value) {
  switch (field.Kind->Shape) {
    case engine::Shape::Text: *static_cast<std::string*>(at) = value.StringValue; break;
    case engine::Shape::Int: *static_cast<int*>(at) = value.IntValue(); break;
    case engine::Shape::Int64: *static_cast<int64_t*>(at) = value.LongValue(); break;
    case engine::Shape::Bool: *static_cast<bool*>(at) = value.BoolValue(); break;
    case engine::Shape::Float: *static_cast<float*>(at) = value.FloatValue(); break;
    case engine::Shape::Double: *static_cast<double*>(at) = value.DoubleValue(); break;
    // Written as an int, so enums in records must be of that size. Where GetEnum finds nothing the
    // field becomes 0 and doesn't keep its old value.
    case engine::Shape::Enum: *static_cast<int*>(at) = value.GetEnum(field.Kind->Names()).value_or(0); break;
    default: break;  // other kinds are no remote values
  }
}

}  // namespace

void IRemoteConfigData::Fill(const ConfigValues& values) {
  for (const engine::Field& field : Fields().Fields) {
    auto found = values.find(std::string(field.Name));
    if (found != values.end()) Take(field, field.In(Record()), found->second);
  }
}

void RemoteDataTypes::RegisterAll() {
  auto* list = engine::Assets::Load<TextAsset>("RemoteDataTypes");
  std::string_view text = list ? std::string_view(list->Text) : "";
  while (!text.empty()) {
    // Either sign ends a line: "A\r\nB" gives "A", an empty line that matches no class, and "B".
    size_t end = std::min(text.find_first_of("\r\n"), text.size());
    for (const Class& each : Classes)
      if (each.Name == text.substr(0, end)) each.RegisterInstance();
    // The last line may lack a break; then end + 1 is past the text, and min keeps the cut within
    // it.
    text.remove_prefix(std::min(end + 1, text.size()));
  }
}
