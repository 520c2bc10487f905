/*
 * Records levels as they end, by listening to the game's events for the start, the win and the
 * failure of a level. Capture notes where the player is and when the level began; the end of the
 * level completes this entry and moves it to the list. The clock gives real seconds, and level
 * times are multiplied by the factor handed to Start. The entries outlive Stop, so the JSON can be
 * written after it.
 */
#include "devtools/autoplayer/AutoPlayerReport.h"

#include "core/events/GameEvents.h"
#include "engine/data/Records.h"
#include "missions/campaign/MissionContext.h"
#include "missions/level/SingleLevelManager.h"

void AutoPlayerReport::Start(float timeMultiplier) {
  if (std::exchange(_isRunning, true)) return;
  _entries.clear();
  _timeMultiplier = std::max(timeMultiplier, 0.f);
  _reportStartTime = Clock::Real();
  _levelStartTime.reset();
  _totalLevelTime = 0;
  _currentEntry = {};
  GameEvents::StartLevel.Add(this, &AutoPlayerReport::OnLevelStart);
  GameEvents::WinLevel.Add(this, &AutoPlayerReport::OnLevelWon);
  GameEvents::FailLevel.Add(this, &AutoPlayerReport::OnLevelFailed);
  const SingleLevelManager* manager = SingleLevelManager::Instance();
  // A level that already runs has had its start event before this listener was added, so it is
  // captured here.
  if (manager && manager->State() == LevelManager::States::Run) Capture(manager->CurrentLevel(), manager->LevelTime());
}

void AutoPlayerReport::Stop() {
  if (!std::exchange(_isRunning, false)) return;
  GameEvents::StartLevel.Remove(this, &AutoPlayerReport::OnLevelStart);
  GameEvents::WinLevel.Remove(this, &AutoPlayerReport::OnLevelWon);
  GameEvents::FailLevel.Remove(this, &AutoPlayerReport::OnLevelFailed);
}

void AutoPlayerReport::OnLevelStart() {
  const SingleLevelManager* manager = SingleLevelManager::Instance();
  Capture(manager ? manager->CurrentLevel() : nullptr, 0);
}

void AutoPlayerReport::Capture(const LevelInfoSO* level, double elapsed) {
  const std::string& scene = Scenes::Active()->Name;
  // A level whose data leaves a name empty is listed under the active scene's name.
  auto orScene = [&](const std::string& text) { return text.empty() ? scene : text; };
  _currentEntry = {};
  _currentEntry.LevelName = level ? orScene(level->Name) : scene;
  _currentEntry.SceneName = level ? orScene(level->SceneName) : scene;
  if (const LocationSO* location = MissionContext::Location.Get()) {
    _currentEntry.LocationKey = location->Key;
    _currentEntry.LocationName = location->Name;
  }
  if (const MissionSO* mission = MissionContext::Mission.Get()) _currentEntry.MissionKey = mission->Key;
  // The start is moved back by what has elapsed: at clock 100 with 30 elapsed it becomes 70. A
  // negative elapsed counts as 0.
  _levelStartTime = Clock::Real() - std::max(elapsed, 0.0);
}

void AutoPlayerReport::OnLevelEnd(bool isWon) {
  // An end without a captured start is ignored, and so is a second end of the same level, since
  // the first one clears the start.
  if (!_levelStartTime) return;
  _currentEntry.IsWon = isWon;
  // Begun at 70 and ended at 100 with a multiplier of 4, a level counts 30 * 4 = 120 seconds.
  _currentEntry.LevelTime = std::max(Clock::Real() - *_levelStartTime, 0.0) * _timeMultiplier;
  // The running total already includes this level: after levels of 120 and 80 the entries hold 120
  // and 200.
  _currentEntry.TotalLevelTime = _totalLevelTime += _currentEntry.LevelTime;
  _entries.push_back(std::exchange(_currentEntry, {}));
  _levelStartTime.reset();
}

std::string AutoPlayerReport::GetJson() const {
  // The total time runs up to this call, even after Stop. A level that hasn't ended yet is not in
  // the list.
  ReportData data{std::max(Clock::Real() - _reportStartTime, 0.0), _timeMultiplier, _totalLevelTime, _entries};
  return engine::ToJson(data, {.Indent = 4});
}

void AutoPlayerReport::Entry::Describe(Type<Entry>& type) {
  type.Field("LocationKey", &Entry::LocationKey);
  type.Field("LocationName", &Entry::LocationName);
  type.Field("MissionKey", &Entry::MissionKey);
  type.Field("LevelName", &Entry::LevelName);
  type.Field("SceneName", &Entry::SceneName);
  type.Field("IsWon", &Entry::IsWon);
  type.Field("LevelTime", &Entry::LevelTime);
  type.Field("TotalLevelTime", &Entry::TotalLevelTime);
}

void AutoPlayerReport::ReportData::Describe(Type<ReportData>& type) {
  type.Field("TotalReportTime", &ReportData::TotalReportTime);
  type.Field("TimeMultiplier", &ReportData::TimeMultiplier);
  type.Field("TotalLevelTime", &ReportData::TotalLevelTime);
  type.Field("Entries", &ReportData::Entries);
}
