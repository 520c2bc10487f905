#pragma once

#include "engine/data/Value.h"

// The parameters of links and of an installation's origin. They come from outside, and may hold anything.
class LinkParameters {
 public:
  using Members = engine::Value::Members;

  // Two orders of keys. In both, keys that differ only in case are one, with the last value.
  // Punctuation, digits, letters. Stored hashes depend on this order, so it never changes.
  static Members SortedAsWords(const Members& parameters);
  static Members SortedByCode(const Members& parameters);  // of the capital letters: "_" comes behind "Z"

  // Without "idfa" and "advertising_id" in any case, also where they stand in an object or in a link's query.
  static Members WithoutAdvertisingIds(Members parameters);
  static std::string WithoutIdsInQuery(std::string_view link);       // the same for one link, as a log may have it
  static Members Without(Members parameters, std::string_view key);  // in any case
};
