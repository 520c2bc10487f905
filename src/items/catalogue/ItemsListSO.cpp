/*
 * Lets a list name its items by file, and loads an item only when an entry is asked for it. The
 * special kind reads and writes an entry as plain text, so content holds a string where the code
 * has a struct.
 */
#include "items/catalogue/ItemsListSO.h"

#include "engine/data/Problems.h"

using engine::Assets;

ItemDataSO* ItemsListSO::Entry::Get() const { return File.empty() ? nullptr : Assets::Load<ItemDataSO>(File); }

const engine::Kind* engine::SpecialKind<ItemsListSO::Entry>::Get() {
  using Entry = ItemsListSO::Entry;
  static const Kind kind = [] {
    Kind made = detail::BasicKind<Entry>(Shape::Special, "an item's file");
    made.Read = [](void* to, const Value& from, const Reading& reading) {
      // The name is stored even if no such item exists; the check below only reports it, and only
      // when the reading collects problems.
      const std::string& file = static_cast<Entry*>(to)->File = from.Text();
      if (!reading.Found || file.empty() || Assets::Exists(IdOf<ItemDataSO>(), file)) return;
      std::vector<std::string> keys = Assets::Keys(IdOf<ItemDataSO>());
      // These views point into keys, which must outlive the call that uses them.
      std::vector<std::string_view> known(keys.begin(), keys.end());
      reading.Found->AddUnknown(from.Line, format("there is no item \"{}\"", file), file, known);
    };
    made.Write = [](const void* from) { return Value(static_cast<const Entry*>(from)->File); };
    return made;
  }();
  return &kind;
}

void ItemsListSO::Describe(Type<ItemsListSO>& type) { type.Field("Items", &ItemsListSO::Items); }
