#include <gtest/gtest.h>

#include "tests/World.h"

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  StartWorld();
  return RUN_ALL_TESTS();
}
