#include "tests/Allocations.h"
#include "tests/shop/Outfitting.h"

#ifdef COUNTS_ALLOCATIONS

using IdlePagesTest = Outfitting;

TEST_F(IdlePagesTest, APageThatStandsStillAllocatesNothing) {
  OpenLocations(1);
  At("/Time/Network")->SetActive(false);  // it asks for the time again and again while no server answers
  for (const std::string& tap :
       {Tabs + "Store", Tabs + "Outfit", Inventory + "Sides/Body", Outfits + "Back", Inventory + "Sides/Skin"}) {
    Touch(tap);
    RunFor(3);
    const long before = allocations;
    RunFor(2);
    EXPECT_EQ(allocations, before) << tap;
  }
}

#endif
