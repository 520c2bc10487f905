#pragma once

#include "Common.h"

struct ABTest {
  std::string Name, Group;
};

// The A/B tests that this player takes part in.
class AbTestData {
 public:
  std::vector<ABTest> ABTests;
  Event<const AbTestData&> Updated;

  void SetAbTestData(std::vector<ABTest> tests) {
    ABTests = std::move(tests);
    Updated.Raise(*this);
  }
};
