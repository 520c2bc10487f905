/*
 * Credits items for the network time that has passed since a stored starting point. While enabled,
 * one routine watches the connection and another asks for the time at intervals; the answer goes
 * through UTDispatcher to OnTime and on to Credit, which moves the point and adds the items. The
 * count changes through SetCount, which also flushes and tells the listeners. Two flags link the
 * steps: _waiting holds back a second request, and _reset makes the next answer start a new
 * period.
 */
#include "progression/homebase/TimeItem.h"

#include "core/events/UTDispatcher.h"
#include "core/save/PlayerPrefsEx.h"
#include "core/time/TimeManager.h"
#include "engine/device/Device.h"

using engine::Preferences;

int TimeItem::Count() const { return Preferences::GetInt(StoredKey("COUNT")); }

void TimeItem::SetCount(int value) {
  Preferences::SetInt(StoredKey("COUNT"), value);
  Preferences::Flush();
  CountUpdateEvent.Raise();
}

int TimeItem::GetAllItems() {
  const int count = Count();
  // _reset ends with the scene, and the time spent full would fill it again at once.
  if (IsFull()) ResetAll();
  else SetCount(0);
  return count;
}

void TimeItem::AddItems(int64_t n) {
  // With a maximum of 10 and 8 in stock, 5 items become 2. A full stock leaves 0 or less, and then
  // nothing is written or raised.
  if (CountMax >= 0) n = std::min(n, int64_t(CountMax) - Count());
  if (n >= 1) SetCount(AddCapped(Count(), n));
}

void TimeItem::ResetAll() {
  // Without a starting point the next reading sets one and credits nothing. It is deleted before
  // SetCount, whose flush then covers both changes.
  Preferences::Delete(StoredKey("TIME"));
  SetCount(0);
  // At once, for the player may be gone before the next reading is due.
  if (EnabledAndActive() && _connectionState) Request();
}

void TimeItem::OnEnable() {
  StartRoutine(ConnectionIE());
  StartRoutine(ClockIE());
}

Routine TimeItem::ConnectionIE() {
  for (;; co_await Seconds(1)) {
    const bool connected = engine::Device::Reach() != engine::NetworkReach::None;
    if (std::exchange(_connectionState, connected) != connected) ConnectionStateEvent.Raise(connected);
  }
}

Routine TimeItem::ClockIE() {
  co_await Seconds(1);
  co_await NextFrame();
  for (;; co_await Seconds(float(TimeCheckDelay))) {
    co_await Until([this] { return _connectionState; });
    // A full stock asks for no time. The mark makes the first reading after there is room again
    // start from that moment, so the full time earns nothing.
    if (IsFull()) _reset = true;
    else Request();
    // The delay to the next reading thus runs from the answer, not from the request.
    co_await Until([this] { return !_waiting; });
  }
}

void TimeItem::Request() {
  if (std::exchange(_waiting, true)) return;
  NetworkTime::Request([item = Ref<TimeItem>(this)](NetworkTime::TimeType type, int64_t time) {
    if (!UTDispatcher::Exists()) return;  // the program is ending
    // The item is tested only when the queued call runs, since it may be gone by then.
    UTDispatcher::Enqueue([=] {
      if (item) item->OnTime(type, time);
    });
  });
}

void TimeItem::OnTime(NetworkTime::TimeType type, int64_t time) {
  // Cleared on failure too, because ClockIE waits for it and Request does nothing while it is set.
  _waiting = false;
  if (type == NetworkTime::TimeType::OfflineTime) {
    TimeErrorUpdateEvent.Raise();
    return Log::Info("Time Error Update");
  }
  TimeUpdateEvent.Raise(time);
  Credit(time);
}

void TimeItem::Credit(int64_t time) {
  const std::string key = StoredKey("TIME");
  if (std::exchange(_reset, false) || !Preferences::Has(key)) {
    PlayerPrefsEx::SetLong(key, time);
    return Preferences::Flush();
  }
  int64_t point = 0, passed = 0;
  // Whole seconds for one item: 120 an hour gives 30. Above 3600 an hour the division gives 0,
  // which ends the credit below just as a rate under 1 does.
  const int64_t period = ItemsPerHour > 0 ? 3600 / ItemsPerHour : 0;
  if (!period || !engine::ParseInt64(Preferences::GetText(key), point)) return;
  // When MendStart reports a change, the point it leaves is stored and nothing is credited this
  // time.
  if (TimeManager::MendStart(point, time)) {
    PlayerPrefsEx::SetLong(key, point);
    return Preferences::Flush();
  }
  if (__builtin_sub_overflow(time, point, &passed) || passed < period) return;
  // The remainder is kept for the next reading. With a period of 30 and 100 seconds passed, 3
  // items are added and the point is set 10 seconds before now. It is stored first, so that the
  // flush in SetCount takes both.
  PlayerPrefsEx::SetLong(key, time - passed % period);
  AddItems(passed / period);
}

void TimeItem::Describe(Type<TimeItem>& type) {
  using Me = TimeItem;
  type.Field("ItemKey", &Me::ItemKey);
  type.Field("ItemsPerHour", &Me::ItemsPerHour);
  type.Field("TimeCheckDelay", &Me::TimeCheckDelay);
  type.Field("CountMax", &Me::CountMax);
  type.Field("TimeUpdateEvent", &Me::TimeUpdateEvent);
  type.Field("TimeErrorUpdateEvent", &Me::TimeErrorUpdateEvent);
  type.Field("CountUpdateEvent", &Me::CountUpdateEvent);
  type.Field("ConnectionStateEvent", &Me::ConnectionStateEvent);
  type.Operation("GetAllItems", &Me::GetAllItems);
  type.Operation("AddItems", &Me::AddItems);
  type.Operation("ResetAll", &Me::ResetAll);
  type.Operation("SetCount", &Me::SetCount);
}
