#pragma once

#include <gtest/gtest.h>

#include <filesystem>

#include "core/startup/GameConfigSO.h"
#include "engine/data/Assets.h"
#include "engine/data/Preferences.h"
#include "tests/World.h"

// For tests that play the game's own first scenes with its own content.

// A new player would begin in the first level.
inline void UnlockMenu() { Assets::Load<GameConfigSO>("config/game")->LevelCountForUnlockMenu = 1; }

// From the first scene to the one that start-up opens.
inline void Play(std::string_view scene) {
  if (scene == "MainMenu") UnlockMenu();
  std::string opened;
  int listener = Scenes::Loaded.Add(nullptr, [&](Scene* loaded) { opened = loaded->Name; });
  Scenes::Load(0);
  for (int i = 0; i < 500 && (opened.empty() || opened == "Boot" || opened == "AppLoad"); ++i) Frame::Run();
  Scenes::Loaded.Remove(listener);
  EXPECT_EQ(opened, scene);
}

// Puts one of the canned players in the place of this test's empty one.
inline void Become(std::string_view player) {
  std::filesystem::copy(format("tests/saves/{}/preferences.json", player), Preferences::Folder(),
                        std::filesystem::copy_options::overwrite_existing);
  Preferences::Open(Preferences::Folder());
}
