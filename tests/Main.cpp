/*
 * Sets up the test library and the world before any test runs.
 */
#include <gtest/gtest.h>

#ifdef GAME
#include "Game.h"
#endif
#include "tests/World.h"

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  StartWorld();
#ifdef GAME
  RegisterGame();
#endif
  return RUN_ALL_TESTS();
}
