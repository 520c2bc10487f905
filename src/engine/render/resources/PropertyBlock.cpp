/*
 * Turns names of properties into numbers and keeps a block's values sorted by them. The table of
 * names is shared by the whole program and only grows, so a number means the same name in every
 * block. All setters end in Put, which keeps the order that comparing two blocks relies on. The
 * last part reads a block from content and picks each value's kind by its form.
 */
#include "engine/render/resources/PropertyBlock.h"

#include <algorithm>
#include <deque>
#include <map>

#include "engine/data/References.h"

namespace engine {

namespace {

// A number is the place of its name in Texts. As elements stay in place there, the views that
// Name() gives out remain valid while names are added. std::less<> lets a string_view be looked up
// without making a string.
struct Names {
  std::map<std::string, int, std::less<>> Numbers;
  std::deque<std::string> Texts;  // keeps its elements in place
};

Names& AllNames() {
  // Made at first use, so that static PropertyIds of other files can be set up in any order, and
  // never deleted, so that they still work while the program ends.
  static auto* names = new Names;
  return *names;
}

}  // namespace

PropertyId::PropertyId(std::string_view name) {
  Names& names = AllNames();
  auto found = names.Numbers.find(name);
  if (found == names.Numbers.end()) {
    // The number is taken before the text is appended: the first name gets 0, the next 1. Both
    // containers must grow together.
    found = names.Numbers.emplace(name, int(names.Texts.size())).first;
    names.Texts.emplace_back(name);
  }
  Number = found->second;
}

std::string_view PropertyId::Name() const { return AllNames().Texts[size_t(Number)]; }

// The pointer holds only until the block is next changed, as entries move within the vector.
const PropertyBlock::Entry* PropertyBlock::Find(PropertyId id) const {
  for (const Entry& entry : _entries)
    if (entry.Id == id) return &entry;
  return nullptr;
}

void PropertyBlock::Remove(PropertyId id) {
  std::erase_if(_entries, [id](const Entry& entry) { return entry.Id == id; });
}

// With the numbers 2, 5 and 9 present, 7 goes in before 9, while 5 replaces the old entry whole,
// its kind included. A number thus stands at most once in a block.
void PropertyBlock::Put(PropertyId id, Kind kind, const Mat4& value, Texture* picture) {
  auto at = std::lower_bound(_entries.begin(), _entries.end(), id.Number,
                             [](const Entry& entry, int number) { return entry.Id.Number < number; });
  if (at == _entries.end() || at->Id != id) at = _entries.insert(at, {id, kind, value, picture});
  else *at = {id, kind, value, picture};
}

// The getters don't look at the kind: of a vector this gives the first component, and a float read
// as a vector has zeros behind it.
float PropertyBlock::GetFloat(PropertyId id, float fallback) const {
  const Entry* entry = Find(id);
  return entry ? entry->Value.m[0] : fallback;
}

Vec4 PropertyBlock::GetVector(PropertyId id, Vec4 fallback) const {
  const Entry* entry = Find(id);
  return entry ? Vec4{entry->Value.m[0], entry->Value.m[1], entry->Value.m[2], entry->Value.m[3]} : fallback;
}

Color PropertyBlock::GetColor(PropertyId id, Color fallback) const {
  const Entry* entry = Find(id);
  return entry ? Color{entry->Value.m[0], entry->Value.m[1], entry->Value.m[2], entry->Value.m[3]} : fallback;
}

// Null both when nothing is set and when the texture that was set is null.
Texture* PropertyBlock::GetTexture(PropertyId id) const {
  const Entry* entry = Find(id);
  return entry ? entry->Picture.Get() : nullptr;
}

const Kind* SpecialKind<PropertyBlock>::Get() {
  static const engine::Kind kind = [] {
    engine::Kind made = detail::BasicKind<PropertyBlock>(Shape::Special, "an object with a shader's properties");
    // The order of the tests decides: four items in a list are always a vector, so [1, 1, 0, 0]
    // never becomes a colour, while a list of another length or "#C08040" does. Any other text is
    // a texture's key. Properties that aren't named keep what the block had.
    made.Read = [](void* to, const Value& from, const Reading& reading) {
      auto& block = *static_cast<PropertyBlock*>(to);
      for (const auto& [name, value] : from.Fields()) {
        if (value.IsNumber()) {
          block.Set(name, value.Float());
        } else if (value.IsList() && value.Size() == 4) {
          Vec4 vector;
          ReadValue(*KindOf<Vec4>(), &vector, value, reading);
          block.Set(name, vector);
        } else if (value.Text().starts_with('#') || value.IsList()) {
          Color color;
          ReadValue(*KindOf<Color>(), &color, value, reading);
          block.Set(name, color);
        } else {
          Ref<Texture> texture;
          ReadValue(*KindOf<Ref<Texture>>(), &texture, value, reading);
          block.Set(name, texture.Get());
        }
      }
    };
    made.Write = [](const void*) { return Value(); };  // never part of a save
    return made;
  }();
  return &kind;
}

}  // namespace engine
