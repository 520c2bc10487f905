#pragma once

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/base/Text.h"

namespace fs = std::filesystem;

// Runs the real program in a folder of its own.
class ProgramTest : public testing::Test {
 protected:
  void SetUp() override { fs::create_directories(Folder); }
  void TearDown() override { fs::remove_all(Folder); }

  int Run(const std::string& options) {
    std::string command = engine::format("{} --player {}/player {} >{}/output 2>&1", PROGRAM, Folder.string(), options, Folder.string());
    int status = std::system(command.c_str());
    std::stringstream text;
    text << std::ifstream(Folder / "output").rdbuf();
    Output = text.str();
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  }

  const fs::path Folder = fs::temp_directory_path() / ("game-program-" + std::to_string(getpid()));
  std::string Output;
};
