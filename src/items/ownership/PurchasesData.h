#pragma once

#include "Common.h"

namespace Vask::PurchasesSystem {

struct PurchasesData {
  std::vector<std::string> Items;  // owned keys in the order they were recorded, none twice

  static void Describe(Type<PurchasesData>& type);
};

}  // namespace Vask::PurchasesSystem
