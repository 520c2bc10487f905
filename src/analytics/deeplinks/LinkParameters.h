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

  static Members Without(Members parameters, std::string_view key);  // in any case
  static Members WithoutAdvertisingIds(Members parameters);          // "idfa" and "advertising_id"
};
