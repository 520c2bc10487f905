/*
 * Tests when an injector spends a charge, by pressing it, holding it for a while and letting go or
 * canceling.
 */
#include <gtest/gtest.h>

#include "tests/World.h"
#include "weapons/supplies/Weapon_AIM.h"

namespace {

TEST(Injector, SpendsItsChargeUnlessHeLetsGoAtOnce) {
  struct Case {
    int Before;
    float Held;
    bool Canceled;
    int Uses, After;
  };
  // Let go after 0.1 s, the use is announced but the charge is kept. Canceled after the same time,
  // it runs on, spends the charge and leaves LookOutControl set until UnGrip. With no charge
  // nothing begins.
  for (const Case& each :
       {Case{3, 0.5f, false, 1, 2}, {3, 0.1f, false, 1, 3}, {3, 0.1f, true, 1, 2}, {0, 0.5f, false, 0, 0}}) {
    auto* injector = Object::Create("Injector")->Add<Weapon_AIM>();
    injector->Count = each.Before;
    int uses = 0;
    injector->ShootEvent.Add(injector, [&] { ++uses; });
    injector->ActionStart();
    RunFor(each.Held);
    EXPECT_EQ(injector->LookOutControl() && injector->LookOutControlState(), each.Uses > 0);
    injector->ActionEnd(each.Canceled);
    RunFor(1);
    EXPECT_EQ(uses, each.Uses);
    EXPECT_EQ(injector->Count, each.After);
    EXPECT_EQ(injector->LookOutControl(), each.Canceled);
    injector->UnGrip();
    EXPECT_FALSE(injector->LookOutControl()) << "he would lean out as soon as he takes it again";
  }
}

}  // namespace
