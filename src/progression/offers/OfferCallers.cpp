/*
 * Decides when an offer is asked for. OnStart begins WaitIE, which calls OnAvailable once the
 * controller is available; the caller then checks its own rule and its note before it calls
 * ShowOffer with the name of its trigger. Notes are kept in RuntimeData for the session caller and
 * in Preferences for those by level and mission, under keys built on the controller's SaveKey. The
 * button controller stands apart: it can follow the offer's state frame by frame and keeps no
 * note.
 */
#include "progression/offers/OfferCallers.h"

#include <algorithm>

#include "core/save/RuntimeData.h"
#include "engine/data/Preferences.h"
#include "engine/ui/widgets/Button.h"
#include "missions/campaign/LocationsService.h"
#include "progression/offers/OfferController.h"

using engine::Preferences;

static void Remember(const std::string& key, int value) {
  Preferences::SetInt(key, value);
  Preferences::Flush();
}

void OfferCaller::Describe(Type<OfferCaller>& type) { type.Field("Controller", &OfferCaller::Controller); }

// Looks once a frame and, when the offer is available at once, goes on without waiting for the
// next. OnAvailable runs once; if its rule refuses there, it isn't tried again until another
// start.
Routine OfferCaller::WaitIE() {
  while (!Controller->IsAvailable()) co_await NextFrame();
  OnAvailable();
}

// --- in a session ----------------------------------------------------------------------------------------------------
void OfferCaller_StartSession::Describe(Type<OfferCaller_StartSession>& type) {
  type.Base<OfferCaller>();
  type.Field("DontCallBeforeLevelIndex", &OfferCaller_StartSession::DontCallBeforeLevelIndex);
  type.Field("DontCallAfterLevelIndex", &OfferCaller_StartSession::DontCallAfterLevelIndex);
}

std::string OfferCaller_StartSession::CallerKey() const { return Controller->SaveKey() + "_OfferCaller_StartSession"; }

// The level is read at the start, not when the offer becomes available. With 3 and 10 the levels 3
// to 9 pass; outside them the wait isn't even begun.
void OfferCaller_StartSession::OnStart() {
  const int level = LocationsService::GetGlobalLevelIndex();
  if (DontCallBeforeLevelIndex > 0 && level < DontCallBeforeLevelIndex) return;
  if (DontCallAfterLevelIndex > 0 && level >= DontCallAfterLevelIndex) return;
  OfferCaller::OnStart();
}

void OfferCaller_StartSession::OnAvailable() {
  if (RuntimeData::TryAdd(CallerKey(), true)) Controller->ShowOffer("start_session");
}

// --- on levels -------------------------------------------------------------------------------------------------------
void OfferCallerOnLevels::Describe(Type<OfferCallerOnLevels>& type) {
  type.Base<OfferCaller>();
  type.Operation("ResetViews", &OfferCallerOnLevels::ResetViews);
}

// Levels count from 1, so -1 lies below each of them and bars none.
void OfferCallerOnLevels::ResetViews() { Remember(LastLevelKey(), -1); }

void OfferCallerOnLevels::OnAvailable() {
  const int level = LocationsService::GetGlobalLevelIndex();
  // Just the last level asked on is kept, so lower ones are barred too: after 10, a ShowOnLevels
  // of 5 and 10 stays silent on both.
  if (Preferences::GetInt(LastLevelKey()) >= level || !IsDueOn(level)) return;
  Controller->ShowOffer("per_level");
  Remember(LastLevelKey(), level);
}

void OfferCaller_PerLevel::Describe(Type<OfferCaller_PerLevel>& type) {
  type.Base<OfferCallerOnLevels>();
  type.Field("StartIndex", &OfferCaller_PerLevel::StartIndex);
  type.Field("EndIndex", &OfferCaller_PerLevel::EndIndex);
  type.Field("Step", &OfferCaller_PerLevel::Step);
}

std::string OfferCaller_PerLevel::CallerKey() const { return Controller->SaveKey() + "OfferCaller_PerLevel"; }

bool OfferCaller_PerLevel::IsDueOn(int level) const {
  // With a StartIndex of 3 and a Step of 5, levels 3, 8 and 13 are due. The wider type keeps the
  // difference from overflowing for a StartIndex far below 0.
  return level >= StartIndex && level <= EndIndex && (int64_t(level) - StartIndex) % std::max(Step, 1) == 0;
}

void OfferCaller_PerLevels::Describe(Type<OfferCaller_PerLevels>& type) {
  type.Base<OfferCallerOnLevels>();
  type.Field("ShowOnLevels", &OfferCaller_PerLevels::ShowOnLevels);
}

std::string OfferCaller_PerLevels::CallerKey() const { return Controller->SaveKey() + "OfferCaller_PerLevels"; }
bool OfferCaller_PerLevels::IsDueOn(int level) const { return std::ranges::count(ShowOnLevels, level) > 0; }

// --- after a mission -------------------------------------------------------------------------------------------------
void OfferCaller_MissionComplete::Describe(Type<OfferCaller_MissionComplete>& type) {
  type.Base<OfferCaller>();
  type.Field("ID", &OfferCaller_MissionComplete::ID);
  type.Field("Mission", &OfferCaller_MissionComplete::Mission);
  type.Operation("ResetCall", &OfferCaller_MissionComplete::ResetCall);
}

std::string OfferCaller_MissionComplete::CallerKey() const {
  return format("{}_OfferCaller_MissionComplete{}", Controller->SaveKey(), ID);
}

void OfferCaller_MissionComplete::ResetCall() {
  Preferences::Delete(CallerKey());
  Preferences::Flush();
}

void OfferCaller_MissionComplete::OnAvailable() {
  // An unfinished mission leaves no note, so a later start can still ask.
  if (!LocationsService::IsMissionComplete(Mission.Get()) || Preferences::GetInt(CallerKey()) == 1) return;
  Remember(CallerKey(), 1);
  Controller->ShowOffer("mission_complete");
}

// --- by a button -----------------------------------------------------------------------------------------------------
void OfferExternalButtonController::Describe(Type<OfferExternalButtonController>& type) {
  using Me = OfferExternalButtonController;
  type.Field("Offer", &Me::Offer);
  type.Field("GetButton", &Me::GetButton);
  type.Field("CheckAvailable", &Me::CheckAvailable);
  type.Operation("OnClick", &Me::OnClick);
}

void OfferExternalButtonController::OnCreate() { GetButton->Click.Add(this, &OfferExternalButtonController::OnClick); }

void OfferExternalButtonController::OnFrame() {
  // With CheckAvailable off the button is left as it is.
  if (CheckAvailable) GetButton->Self()->SetActive(Offer->IsAvailable());
}

// Further clicks are dropped by ShowOffer until its turn has ended.
void OfferExternalButtonController::OnClick() { Offer->ShowOffer("user_click"); }
