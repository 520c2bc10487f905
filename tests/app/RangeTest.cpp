/*
 * Plays one script on the Range and one in the Workshop; each must end with 0 and leave no error
 * or warning in the Output that Count searches.
 */
#include "tests/app/Program.h"

namespace {

TEST_F(ProgramTest, AScriptGivesEveryOrderOnTheRange) {
  EXPECT_EQ(Run("--offscreen 54x96 --no-drawing --step 0.05 --seed 1 --scene Range --script tests/scripts/range.txt"),
            0)
      << Output;
  EXPECT_FALSE(Count("error: ") || Count("warning: ")) << Output;
}

TEST_F(ProgramTest, AScriptTriesEveryCameraAndLessonOfTheWorkshop) {
  EXPECT_EQ(Run("--offscreen 54x96 --no-drawing --step 0.05 --scene Workshop --script tests/scripts/workshop.txt"), 0)
      << Output;
  EXPECT_FALSE(Count("error: ") || Count("warning: ")) << Output;
}

}  // namespace
