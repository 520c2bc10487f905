#pragma once

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <sstream>

#include "engine/base/Text.h"
#include "tests/World.h"

namespace fs = std::filesystem;

// Runs the real program in a folder of its own.
class ProgramTest : public testing::Test {
 protected:
  void SetUp() override { fs::create_directories(Folder); }
  void TearDown() override { fs::remove_all(Folder); }

  int Run(const std::string& options) {
    std::string command =
        engine::format("{} --player {}/player {} >{}/output 2>&1", PROGRAM, Folder.string(), options, Folder.string());
    int status = std::system(command.c_str());
    std::stringstream text;
    text << std::ifstream(Folder / "output").rdbuf();
    Output = text.str();
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  }

  // The same with a content/ in which one file holds another text, or is missing when that is none.
  int RunWith(const std::string& file, std::string_view text, const std::string& options) {
    const fs::path home = fs::current_path(), content = Folder / "content";
    fs::remove_all(content);
    LinkContent(content);
    fs::remove(content / file);
    if (text.data()) std::ofstream(content / file) << text;
    fs::current_path(Folder);
    int status = Run(options);
    fs::current_path(home);
    return status;
  }

  int Count(std::string_view part) const {  // lines of the output that have it
    std::istringstream lines(Output);
    int count = 0;
    for (std::string line; std::getline(lines, line);) count += line.find(part) != line.npos;
    return count;
  }

  const fs::path Folder = fs::temp_directory_path() / ("game-program-" + std::to_string(getpid()));
  std::string Output;
};
