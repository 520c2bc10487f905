/*
 * Watches a run from inside and ends it by killing its own process. Begin stores the folder, the
 * console line and the end time in file-wide variables, then hooks BeginFrame into the input step.
 * Each frame compares the save with the copy taken at its last change; about once a second
 * CheckWayOn also asks whether the screen or the level still offers a way on. Complaints go out
 * through Log::Error. The last progress is written just before the kill, for the next run on that
 * save to compare.
 */
#include "bench/touches/Watch.h"

#include <csignal>
#include <cstdio>
#include <fstream>
#include <map>

#include "characters/damage/IDamageable.h"
#include "core/startup/AppContext.h"
#include "devtools/console/DebugConsole.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Records.h"
#include "engine/device/Screen.h"
#include "engine/render/Window.h"
#include "engine/scene/Frame.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "missions/level/LevelManager.h"
#include "progression/cases/CasesManager.h"
#include "world/modules/ModulesController.h"

using engine::Hook;
using engine::Hooks;
using engine::Preferences;
using engine::Screen;
using engine::Ui;

namespace {

constexpr float LongestWait = 30, LongestSameness = 120, LongestStop = 300;  // seconds
constexpr int PoorShot = 20;  // who has not cleared a stop within so many seconds gets help

std::filesystem::path folder;
std::string gift;
double endsAt = 0;
std::map<std::string, int> played;  // seconds in each scene

// --- progress ---
std::optional<AppData> progress;  // as it was a frame ago
std::string cases;                // which aren't part of it, as they were then

// Wins are matched by location and mission key, not by position, so reordered lists pass. A
// missing location, a missing mission or a shorter CompletedLevels counts as a lost win.
void CheckWins(const LocationsProgressData& before, const LocationsProgressData& now) {
  for (const LocationProgressData& location : before.Locations)
    for (const MissionProgressData& mission : location.Missions)
      for (size_t level = 0; level < mission.CompletedLevels.size(); ++level) {
        const auto same = [&](const auto& other) { return other.MissionKey == mission.MissionKey; };
        const auto place = std::ranges::find(now.Locations, location.LocationKey, &LocationProgressData::LocationKey);
        const bool kept = place != now.Locations.end() && std::ranges::any_of(place->Missions, [&](const auto& other) {
                            return same(other) && level < other.CompletedLevels.size() && other.CompletedLevels[level];
                          });
        if (mission.CompletedLevels[level] && !kept)
          Log::Error(format("the win in {}, level {}, is gone", mission.MissionKey, level + 1));
      }
}

void CheckGoods(const AppData& before, const AppData& now) {
  if (before.LocationsProgress && now.LocationsProgress) CheckWins(*before.LocationsProgress, *now.LocationsProgress);
  if (before.Purchases && now.Purchases && Scenes::Active()->Name != "Workbench")  // there is a button for that
    for (const std::string& item : before.Purchases->Items)
      if (!std::ranges::count(now.Purchases->Items, item)) Log::Error(item + " is no longer the player's");
  if (before.ItemsState && now.ItemsState)
    for (const ItemState& item : before.ItemsState->Items)
      if (now.ItemsState->GetUpgradeLevel(item.Key, 0) < item.UpgradeLevel)
        Log::Error(item.Key + " has lost an upgrade");
  const bool boughtCaseOpen = cases != Preferences::GetText(CasesManager::DataKey);
  // A fall in a balance is an error only if it is the sole change since the last copy. From 500 to
  // 300 between revisions 7 and 8, 200 went for nothing; between 7 and 9 it passes. A case is paid
  // for outside AppData, so changed case data excuses the fall.
  if (before.Wallet && now.Wallet && !boughtCaseOpen)
    for (const auto& balance : before.Wallet->Currencies)
      if (now.Wallet->Get(balance.Id) < balance.Value && now.Revision == before.Revision + 1)
        Log::Error(format("{} {} went for nothing", balance.Value - now.Wallet->Get(balance.Id), balance.Id));
}

void CheckProgress() {
  const AppContext* app = AppContext::Instance.Get();
  if (!app || !app->UserStorage) return;
  const AppData& now = app->UserStorage->Data();
  // The first look at a loaded save compares whole JSON texts; without a progress.json there is
  // nothing to compare.
  if (!progress) {  // it has just been loaded
    const std::filesystem::path file = folder / "progress.json";
    const std::string before = std::filesystem::exists(file) ? engine::ReadFile(file) : "";
    if (!before.empty() && before != engine::ToJson(now))
      Log::Error(
          format("the save isn't what it was when the program was killed\n  {}\n  {}", before, engine::ToJson(now)));
    // BeginFrame writes it anew at the planned end, so after a crash the next run isn't measured
    // against an outdated state.
    std::filesystem::remove(file);
  } else if (now.Revision != progress->Revision) {
    CheckGoods(*progress, now);
  } else {
    return;
  }
  // Both copies are renewed together, and only when Revision has moved, so a case opened in
  // between still shows when the wallet's change arrives.
  progress = now;
  cases = Preferences::GetText(CasesManager::DataKey);
}

// --- the way on ---
// What answers a tap anywhere on the screen.
std::vector<const Object*> Tappable() {
  // Probes the centres of 220 cells. On a screen of 432 by 960 they lie about 43 apart, so a
  // smaller control between them can be missed.
  constexpr int Columns = 10, Rows = 22;
  std::vector<const Object*> found;
  for (int i = 0; i < Columns * Rows; ++i) {
    const Vec2 point{(float(i % Columns) + 0.5f) / Columns * float(Screen::Width()),
                     (float(i / Columns) + 0.5f) / Rows * float(Screen::Height())};
    const Object* taker = Ui::At(point);
    while (taker && !Hooks::Takes(taker, Hook::PointerClick)) taker = taker->Parent();
    const auto* control = taker ? taker->Get<engine::Selectable>() : nullptr;
    if (taker && (!control || control->IsInteractable()) && !std::ranges::count(found, taker)) found.push_back(taker);
  }
  return found;
}

// How many seconds something has stayed as it is.
template <class T>
struct Lasting {
  T Is{};
  int Seconds = 0;
  bool For(T now, float most) {  // true once, when that has passed
    // A new value sets 0, so with most at 30 the thirtieth equal look after it returns true. The
    // count then runs past 30, which keeps the complaint from repeating.
    Seconds = now == Is ? Seconds + 1 : 0;
    Is = std::move(now);
    return Seconds == int(most);
  }
};

void ClearAway(Object* stop) {
  DamageData deadly;
  deadly.Value = 1000;
  for (IDamageable* enemy : stop->GetAllInChildren<IDamageable>()) enemy->OnDamage(deadly);
}

void CheckWayOn() {
  static Lasting<bool> nothing;
  static Lasting<std::vector<const Object*>> same;
  static Lasting<std::pair<std::string, int>> stop;

  const std::string scene = Scenes::Active()->Name;
  ++played[scene];
  const LevelManager* level = LevelManager::Current.Get();
  // A pause, with the clock's scale at 0, counts as a menu: something must be tappable then.
  const bool fights = level && level->State() == LevelManager::States::Run && Clock::Scale() > 0;
  const std::vector<const Object*> tappable = fights ? std::vector<const Object*>() : Tappable();
  // For also fires when something could be tapped for 30 s on end, hence the check of Is. It is
  // called first so that its count advances at each look.
  if (nothing.For(!fights && tappable.empty(), LongestWait) && nothing.Is)
    Log::Error(format("nothing can be tapped in {} for {} s", scene, LongestWait));
  if (same.For(tappable, LongestSameness) && !fights && scene != "Widgets")  // a gallery leads nowhere
    Log::Error(format("no tap changes anything in {} for {} s", scene, LongestSameness));

  const auto* stops = fights ? Scenes::FindFirst<Brakkel::LevelGenerator::ModulesController>() : nullptr;
  // Leaving here during a pause keeps the stop's count instead of starting it anew.
  if (!stops) return;
  // Empty entries are skipped. With all stops completed this is end(), which may be counted but
  // not dereferenced.
  const auto current =
      std::ranges::find_if(stops->Modules(), [](const auto& each) { return each && !each->IsCompleted(); });
  if (stop.For({scene, int(current - stops->Modules().begin())}, LongestStop))
    Log::Error(format("{} doesn't go on behind stop {}", scene, stop.Is.second));
  // Falls due at 19, 39 and so on up to 299, so a stop reported at 300 has outlasted fifteen
  // clearings.
  if (stop.Seconds % PoorShot == PoorShot - 1 && current != stops->Modules().end()) ClearAway((*current)->Self());
}

void BeginFrame() {
  static double nextLook = 0;
  // Comes first, so that a loaded save is compared before the gift alters it and the state written
  // below is this frame's.
  CheckProgress();
  if (!gift.empty() && AppContext::Instance && AppContext::Instance->IsInitialized())
    DebugConsole::Run(std::exchange(gift, ""));
  if (Clock::Real() > endsAt) {
    // The temporary stream closes with this statement, so the file is complete before the kill.
    if (progress) std::ofstream(folder / "progress.json") << engine::ToJson(*progress);
    std::string line = "played";
    for (const auto& [scene, seconds] : played) line += format(" {} {} s,", scene, seconds);
    line.pop_back();
    std::puts(line.c_str());
    // SIGKILL runs no exit handlers, so an unflushed line would be lost. The parent program takes
    // this signal as a run's proper end.
    std::fflush(stdout);
    std::raise(SIGKILL);
  }
  if (Clock::Real() < nextLook || !Scenes::Active()) return;
  nextLook = Clock::Real() + 1;
  CheckWayOn();
  if (int(nextLook) % 10 == 0) engine::Window::SavePicture(folder / "last.png");
}

}  // namespace

void TouchesWatch::Begin(std::filesystem::path where, float seconds, std::string line) {
  folder = std::move(where);
  gift = std::move(line);
  endsAt = Clock::Real() + seconds;
  engine::Frame::At(engine::Step::Input, &BeginFrame, -1000);
}
