#include "tests/app/Program.h"

namespace {

struct Sweep : ProgramTest, testing::WithParamInterface<int> {};

// A segment that blocks the way out of another, or a raider without a way to his post, shows only in some orders.
TEST_P(Sweep, LeadsThroughFourFightsToAWin) {
  std::ofstream(Folder / "script") << "fight\n";
  ASSERT_EQ(
      Run(engine::format("--scene 'Sweep Depot' --offscreen 432x960 --no-drawing --step 0.05 --seed {} --script {}",
                         GetParam(), (Folder / "script").string())),
      0)
      << Output;
  EXPECT_EQ(Count("fight: won"), 1) << Output;
  EXPECT_FALSE(Count("error: ")) << Output;
}
INSTANTIATE_TEST_SUITE_P(Seeds, Sweep, testing::Values(1, 2, 5));

}  // namespace
