#pragma once

#include "Common.h"

class LevelInfoSO;

// What the automatic test player achieved: every level that ended while the report ran, with its time.
class AutoPlayerReport {
 public:
  struct Entry {
    std::string LocationKey, LocationName, MissionKey, LevelName, SceneName;
    bool IsWon = false;
    double LevelTime = 0, TotalLevelTime = 0;  // of this level; of all up to it. Seconds of game time

    static void Describe(Type<Entry>& type);
  };
  struct ReportData {
    double TotalReportTime = 0;  // real seconds
    float TimeMultiplier = 1;
    double TotalLevelTime = 0;
    std::vector<Entry> Entries;

    static void Describe(Type<ReportData>& type);
  };

  ~AutoPlayerReport() { Stop(); }

  void Start(float timeMultiplier);  // how much faster than real time the game runs. A level that runs already counts
  void Stop();
  const std::vector<Entry>& Entries() const { return _entries; }
  std::string GetJson() const;  // all of ReportData

 private:
  void OnLevelStart();
  void OnLevelWon() { OnLevelEnd(true); }
  void OnLevelFailed() { OnLevelEnd(false); }
  void OnLevelEnd(bool isWon);
  void Capture(const LevelInfoSO* level, double elapsed);

  std::vector<Entry> _entries;
  bool _isRunning = false;
  float _timeMultiplier = 1;
  double _reportStartTime = 0, _totalLevelTime = 0;  // Clock::Real
  std::optional<double> _levelStartTime;             // while a level is captured
  Entry _currentEntry;
};
