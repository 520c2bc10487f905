#pragma once

#include "sdk/remoteconfig/RemoteData.h"

struct ABTest {
  std::string Name, Group;
};

// The A/B tests that this player takes part in. The remote configuration's service tells them.
class AbTestData : public AbstractRemoteData<AbTestData> {
 public:
  std::vector<ABTest> ABTests;  // changed by SetAbTestData alone

  int ActiveABTestsCount() const { return int(ABTests.size()); }
  bool ActiveABTestsExist() const { return !ABTests.empty(); }
  // Does nothing when a name or a group is missing. Of two tests with one name the first counts.
  void SetAbTestData(std::vector<ABTest> tests);
  bool IsPermanent() const override { return false; }

  static void Describe(Type<AbTestData>&) {}
};
