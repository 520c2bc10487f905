/*
 * Drives one chain's shared record in a scene, and lights a badge for it. The handler mends and
 * restarts the record from frame to frame; a take changes it, stores it and then tells the
 * listeners. The watchdog reads the same record through the cache and keeps in RuntimeData what it
 * has already announced, so it needs no handler beside it.
 */
#include "progression/chains/RewardSequenceHandler.h"

#include "core/attention/AppNotifications.h"
#include "core/save/RuntimeData.h"
#include "core/time/TimeManager.h"

void RewardSequenceHandler::Describe(Type<RewardSequenceHandler>& type) {
  type.Field("Config", &RewardSequenceHandler::Config);
  type.Field("TakeEvent", &RewardSequenceHandler::TakeEvent);
  type.Field("UpdateEvent", &RewardSequenceHandler::UpdateEvent);
  type.Operation("ResetSequence", &RewardSequenceHandler::ResetSequence);
  type.Operation("TakeNext", &RewardSequenceHandler::TakeNext);
}

bool RewardSequenceHandler::IsTakeTimeout() const {
  return RewardSequence::IsTakeTimeout(Data, TimeManager::TimeUtc(), Config->Data.TakeTimeout);
}

std::string RewardSequenceHandler::GetTimeoutTimeString() const {
  return RewardSequence::GetTimeoutTimeString(Data, TimeManager::TimeUtc(), Config->Data.TakeTimeout);
}

std::string RewardSequenceHandler::GetResetTimeleftString() const {
  return RewardSequence::GetResetTimeleftString(Data, TimeManager::TimeUtc(), Config->Data.ResetEveryHours);
}

void RewardSequenceHandler::OnFrame() {
  // Mending comes first, because the check for a new start below counts from StartTime.
  if (Data && Data->MendTimes(TimeManager::TimeUtc())) SaveData();
  if (RewardSequence::IsNeedReset(Data, TimeManager::TimeUtc(), Config->Data.ResetEveryHours)) ResetSequence();
}

void RewardSequenceHandler::ResetSequence() {
  if (!Data) Data = RewardSequence::CreateDefaultData();
  RewardSequence::Reset(Data, TimeManager::TimeUtc());
  SaveData();
  UpdateEvent.Raise();
}

void RewardSequenceHandler::TakeNext() {
  if (!Data) Data = RewardSequence::CreateDefaultData();
  // The count before the take is the index of the reward: with 2 taken, listeners get 2, which is
  // the third one.
  const int index = Data->TakeCount;
  RewardSequence::TakeNext(Data, TimeManager::TimeUtc());
  SaveData();
  TakeEvent.Raise(index);
  UpdateEvent.Raise();
}

void Watchdog_RewardSequence::Describe(Type<Watchdog_RewardSequence>& type) {
  type.Field("Config", &Watchdog_RewardSequence::Config);
  type.Operation("ClearShowedInSession", &Watchdog_RewardSequence::ClearShowedInSession);
}

void Watchdog_RewardSequence::OnCreate() {
  // Both keys are made from NotifyKey, not SequenceKey, so watchdogs of the same badge share their
  // marks.
  _showedKey = format("Watchdog_{}_ShowedInSession", Config->Data.NotifyKey);
  _notifiedKey = format("Watchdog_{}_LastNotifiedTakeTime", Config->Data.NotifyKey);
}

void Watchdog_RewardSequence::ClearShowedInSession() { RuntimeData::Remove(_showedKey); }

void Watchdog_RewardSequence::OnFrame() {
  const RewardSequenceConfig& config = Config->Data;
  const RewardSequence::Record data = RewardSequence::GetDataOrDefault(config.SequenceKey);
  if (!AppNotifications::Instance || RewardSequence::IsSequenceComplete(data, config.ItemsCount) ||
      RewardSequence::IsTakeTimeout(data, TimeManager::TimeUtc(), config.TakeTimeout))
    return;
  // After the first showing, only a take not yet announced lights the badge again. If the take at
  // 1000 was announced and the next came at 5000, it lights when the pause after 5000 has ended.
  if (RuntimeData::Contains(_showedKey)) {
    int64_t notified = -1;
    engine::ParseInt64(RuntimeData::GetValue(_notifiedKey, ""), notified);
    if (data->LastTakeTime < 0 || data->LastTakeTime == notified) return;
  }
  AppNotifications::Instance->Show(config.NotifyKey);
  RuntimeData::Update(_showedKey, true);
  // Without this mark the next frame would find the same take unannounced and show the badge
  // again.
  if (data->LastTakeTime >= 0) RuntimeData::Update(_notifiedKey, std::to_string(data->LastTakeTime));
}
