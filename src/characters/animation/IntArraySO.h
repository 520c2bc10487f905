#pragma once

#include "Common.h"

// A list of whole numbers.
class IntArraySO : public DataAsset {
 public:
  std::vector<int> Items;

  static void Describe(Type<IntArraySO>& type) { type.Field("Items", &IntArraySO::Items); }
};
