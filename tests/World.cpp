/*
 * Gives each test process a fresh player folder named by its process id, and time and chance that
 * repeat from run to run.
 */
#include "tests/World.h"

#include <unistd.h>

#include "engine/Engine.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"

void StartWorld() {
  auto player = std::filesystem::temp_directory_path() / ("game-test-" + std::to_string(getpid()));
  std::filesystem::remove_all(player);
  StartEngine({.PlayerFolder = player, .Content = {}});
  Clock::SetStep(0.02);
  Random::Seed(1);
  // Being static, it lives until the process exits, so the folder stays for the whole run.
  static struct Remover {
    std::filesystem::path Folder;
    ~Remover() { std::filesystem::remove_all(Folder); }
  } remover{player};
}

void LinkContent(const std::filesystem::path& folder) {
  const auto content = std::filesystem::absolute("content");
  std::filesystem::create_directories(folder);
  for (const auto& entry : std::filesystem::recursive_directory_iterator(content)) {
    const auto there = folder / entry.path().lexically_relative(content);
    if (entry.is_directory()) std::filesystem::create_directory(there);
    else std::filesystem::create_symlink(entry.path(), there);
  }
}

void RunFor(float seconds) {
  // The last millionth allows for rounding: 50 frames of 0.02 s may sum to just under 1, and
  // RunFor(1) must not add a 51st.
  for (double end = Clock::Game() + seconds - 1e-6; Clock::Game() < end;) Frame::Run();
}

// Messages is declared before _hook, so it exists by the time the hook can fill it.
LogCatcher::LogCatcher() : _hook(Log::AddHook([this](const LogMessage& message) { Messages.push_back(message); })) {}
LogCatcher::~LogCatcher() { Log::RemoveHook(_hook); }

int LogCatcher::Count(std::string_view part) const {
  int count = 0;
  for (const LogMessage& message : Messages) count += message.Text.find(part) != std::string::npos;
  return count;
}

bool LogCatcher::Has(std::string_view part) const { return Count(part) > 0; }
