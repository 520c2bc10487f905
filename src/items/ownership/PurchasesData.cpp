/*
 * Registers the list of owned keys under the name "Items".
 */
#include "items/ownership/PurchasesData.h"

namespace Vask::PurchasesSystem {

void PurchasesData::Describe(Type<PurchasesData>& type) { type.Field("Items", &PurchasesData::Items); }

}  // namespace Vask::PurchasesSystem
