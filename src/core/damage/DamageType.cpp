/*
 * Lets a kind of damage be read and written as plain text, and answers filter look-ups from a hash
 * set.
 */
#include "core/damage/DamageType.h"

#include "engine/data/Problems.h"

const engine::Kind* engine::SpecialKind<DamageType>::Get() {
  static const Kind kind = [] {
    Kind made = detail::BasicKind<DamageType>(Shape::Special, "a kind of damage");
    made.Read = [](void* to, const Value& from, const Reading& reading) {
      if (from.IsText()) static_cast<DamageType*>(to)->Key = from.Text();
      else if (reading.Found) reading.Found->Add(from.Line, "a kind of damage is wanted, like \"fire\"");
    };
    made.Write = [](const void* from) { return Value(static_cast<const DamageType*>(from)->Key); };
    return made;
  }();
  return &kind;
}

bool DamageTypeSet::Contains(const DamageType& type) const {
  // Built on the first call and kept, also when the list is empty; copying the set copies this
  // cache along.
  if (!_cache) _cache.emplace(_types.begin(), _types.end());
  return _cache->contains(type);
}

void DamageTypeSet::Describe(Type<DamageTypeSet>& type) { type.Field("_types", &DamageTypeSet::_types); }
