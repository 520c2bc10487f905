/*
 * Walks through the menu's pages and checks that none allocates memory while nothing happens on
 * it; it is built only where allocations are counted.
 */
#include "tests/Allocations.h"
#include "tests/shop/Outfitting.h"

#ifdef COUNTS_ALLOCATIONS

using IdlePagesTest = Outfitting;

TEST_F(IdlePagesTest, APageThatStandsStillAllocatesNothing) {
  OpenLocations(1);
  At("/Time/Network")->SetActive(false);  // it asks for the time again and again while no server answers
  const std::string weapons = Sections + "Weapons/";
  for (const std::string& tap :
       {Tabs + "Armoury", weapons + "Panel/Controls/Purchased/Upgrade",
        std::string("/Popups/upgrade-weapon(Clone)/View/Window/Front/Close"), weapons + "Panel/Tabs/Supplies",
        weapons + "Back", Tabs + "Outfit", Inventory + "Arms/MainCharm", Sections + "Charms/Back", Tabs + "Store",
        Tabs + "Outfit", Inventory + "Sides/Body", Outfits + "Back", Inventory + "Sides/Skin"}) {
    Touch(tap);
    // Three seconds let the page finish opening, and whatever that allocates isn't counted.
    RunFor(3);
    const long before = allocations;
    RunFor(2);
    EXPECT_EQ(allocations, before) << tap;
  }
}

#endif
