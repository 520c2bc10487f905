/*
 * Plays the first and the fourth level through the program by script; a run passes with exit code
 * 0, and the first may print neither errors nor warnings.
 */
#include "tests/app/Program.h"

namespace {

TEST_F(ProgramTest, TheFirstLevelTeachesHoldDragAndThrow) {
  EXPECT_EQ(Run("--offscreen 540x1200 --no-drawing --step 0.0333 --seed 1 --scene '1 Tutorial' "
                "--script tests/scripts/tutorial.txt"),
            0)
      << Output;
  EXPECT_FALSE(Count("error: ") || Count("warning: ")) << Output;
}

TEST_F(ProgramTest, TheShotgunsLessonComesOnce) {
  EXPECT_EQ(Run("--offscreen 540x1200 --no-drawing --step 0.0333 --seed 1 --scene '4 Desert' "
                "--script tests/scripts/shotgun.txt"),
            0)
      << Output;
}

}  // namespace
