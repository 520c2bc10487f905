#pragma once

#include "Common.h"
#include "core/network/NetworkTime.h"

// A stock that grows with the network's clock, also while the game is closed: that time is credited at the next
// reading. The device's clock counts for nothing, nor does the time that the stock spends full. All that it knows
// stands in the preferences.
class TimeItem : public Component {
 public:
  std::string ItemKey = "Item";
  int64_t ItemsPerHour = 120;           // from 1 to 3600; any other rate gives nothing
  int TimeCheckDelay = 10;              // seconds between two readings
  int CountMax = -1;                    // below 0: no limit
  SceneEvent<int64_t> TimeUpdateEvent;  // a reading, Unix seconds
  SceneEvent<> TimeErrorUpdateEvent;    // no time server answered
  SceneEvent<> CountUpdateEvent;
  SceneEvent<bool> ConnectionStateEvent;

  bool ConnectionState() const { return _connectionState; }  // the device has a network
  int Count() const;
  void SetCount(int value);  // and flushes
  bool IsFull() const { return CountMax > 0 && Count() >= CountMax; }
  int GetAllItems();         // takes them
  void AddItems(int64_t n);  // as far as there is room
  void ResetAll();           // empty, and not yet started

  static void Describe(Type<TimeItem>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override { StopAllRoutines(); }

 private:
  std::string StoredKey(std::string_view part) const { return format("TimeItem_{}_{}", ItemKey, part); }
  Routine ConnectionIE();
  Routine ClockIE();
  void Request();  // one at a time
  void OnTime(NetworkTime::TimeType type, int64_t time);
  void Credit(int64_t time);

  bool _connectionState = true;
  bool _waiting = false;  // for an answer
  bool _reset = false;    // the next reading starts production anew
};
