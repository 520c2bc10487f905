/*
 * Reads a JSON list of strings by wrapping it in a record with one described field.
 */
#include "sdk/remoteconfig/RemoteConfigJsonHelper.h"

#include "sdk/data/ValueUtility.h"

namespace {

struct Wrapper {
  std::optional<std::vector<std::string>> Array;

  static void Describe(engine::Type<Wrapper>& type) { type.Field("array", &Wrapper::Array); }
};

}  // namespace

std::optional<std::vector<std::string>> RemoteConfigJsonHelper::DeserializeListString(std::string_view json) {
  // A bare ["a"] becomes {"array":["a"]} first; an object goes in as it is.
  bool isBare = ValueUtility::Trim(json).starts_with('[');
  std::optional<Wrapper> read =
      Deserialize<Wrapper>(isBare ? "{\"array\":" + std::string(json) + "}" : std::string(json));
  return read ? read->Array : std::nullopt;
}
