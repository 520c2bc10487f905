/*
 * Reads and writes a model's key as plain text and checks while reading that the model exists. An
 * empty key passes. An unknown one leaves the field as it was and, when the reading collects
 * problems, is reported together with the known models.
 */
#include "engine/data/ModelKey.h"

#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "engine/data/Problems.h"

namespace engine {

static void ReadModelKey(void* to, const Value& from, const Reading& reading) {
  const std::string folder = "models/";
  std::string key;
  ReadValue(*KindOf<std::string>(), &key, from, reading);
  if (key.empty() || Assets::Exists(IdOf<Object>(), folder + key)) {
    *static_cast<ModelKey*>(to) = key;
  } else if (reading.Found) {
    std::vector<std::string> known;
    // These keys aren't only models, so others are passed over and the folder is cut off:
    // "models/wall" becomes "wall".
    for (const std::string& each : Assets::Keys(IdOf<Object>()))
      if (each.starts_with(folder)) known.push_back(each.substr(folder.size()));
    reading.Found->AddUnknown(from.Line, format("there is no model \"{}\"", key), key, known);
  }
}

const Kind* SpecialKind<ModelKey>::Get() {
  static const Kind kind = [] {
    Kind made = detail::BasicKind<ModelKey>(Shape::Special, "a model's key");
    made.Read = &ReadModelKey;
    made.Write = [](const void* from) { return Value(std::string(*static_cast<const ModelKey*>(from))); };
    return made;
  }();
  return &kind;
}

}  // namespace engine
