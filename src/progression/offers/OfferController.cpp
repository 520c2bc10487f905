/*
 * Runs an offer's turn on the screen and holds the rules for several kinds of offer. ShowOffer
 * registers with AttentionController; RequestFocus starts the turn, OnCallOffer builds the popup,
 * Present fills and shows it, and OnResponse takes the player's answer. ShowOfferEnd closes the
 * turn and reports it through _onComplete. The subclasses settle whether there is something to
 * offer, what the dialog gets and which answers end the turn. OfferController_Timed also saves its
 * end and whether it was taken.
 */
#include "progression/offers/OfferController.h"

#include "core/attention/AttentionController.h"
#include "core/save/PlayerPrefsEx.h"
#include "core/screens/DialogPopupBuilder.h"
#include "core/time/TimeManager.h"
#include "engine/ui/Text.h"
#include "items/catalogue/ItemsListSO.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "missions/adverts/RewardedVideoController.h"
#include "progression/offers/SpecialOfferViews.h"

using Vask::UISystem::DialogPopup;
using Vask::UISystem::DialogPopupBuilder;

// --- a turn ----------------------------------------------------------------------------------------------------------
void OfferController::Describe(Type<OfferController>& type) {
  type.Implements<IAttentionRequest>();
  type.Field("OfferKey", &OfferController::OfferKey);
  type.Field("PopupReference", &OfferController::PopupReference);
  type.Field("Priority", &OfferController::_priority);
  type.Operation("ShowOffer", &OfferController::ShowOffer);
  type.Operation("CancelOffer", &OfferController::CancelOffer);
}

bool OfferController::IsShowed() const { return AttentionController::Current.Get() == this; }

void OfferController::ShowOffer(std::string_view showTriggerName) {
  // Holds from the request to ShowOfferEnd: a second call meanwhile is dropped and the first
  // trigger's name stays.
  if (std::exchange(_isShowCalled, true)) return;
  _triggerName = showTriggerName;
  AttentionController::Register(this);
}

void OfferController::CancelOffer() {
  AttentionController::Unregister(this);
  ShowOfferEnd();
}

void OfferController::OnDestroy() { AttentionController::Unregister(this); }

void OfferController::RequestFocus(std::function<void()> onComplete) {
  // Stored before the call, since in the video kind a popup that can't be built ends the turn
  // within OnCallOffer, and ShowOfferEnd needs it there.
  _onComplete = std::move(onComplete);
  OnCallOffer();
}

void OfferController::OnCallOffer() {
  // The popup may arrive after the turn was cancelled or the offer destroyed. ShowOfferEnd moves
  // _turns on, which voids the ticket, and a popup that comes too late is destroyed instead of
  // shown.
  auto loaded = [offer = Ref<OfferController>(this), turn = engine::Ticket(_turns)](bool, DialogPopup* popup) {
    if (offer && turn) offer->Present(popup);
    else if (popup) popup->Destroy();
  };
  DialogPopupBuilder::TryBuildAsync(PopupReference, nullptr, loaded);
}

void OfferController::Present(DialogPopup* popup) {
  if (!popup) return ShowOfferEnd();
  _dialog = popup->Self()->GetInChildren<SpecialOfferDialog>(true);
  if (!_dialog) Log::Error("SpecialOfferDialog not found " + popup->Self()->Name, this);
  // Prepare comes before Show, so the dialog has its data when it appears. A refusal ends the
  // turn, else whoever gave the focus would wait on.
  if (!_dialog || !Prepare(*popup)) {
    popup->Destroy();
    return ShowOfferEnd();
  }
  _dialog->ResultEvent.Add(this, &OfferController::OnResponse);
  popup->Show();
}

void OfferController::ShowOfferEnd() {
  // The flag and the ticket are reset before the callback, which may thus ask for a new turn at
  // once. The exchange keeps it from being called twice for one turn.
  _isShowCalled = false;
  _turns.Next();
  if (auto onComplete = std::exchange(_onComplete, nullptr)) onComplete();
}

// --- by the scene ----------------------------------------------------------------------------------------------------
void OfferController_ManualAvailable::Describe(Type<OfferController_ManualAvailable>& type) {
  using Me = OfferController_ManualAvailable;
  type.Base<OfferController>();
  type.Field("Available", &Me::Available);
  type.Field("ShowEndOnFail", &Me::ShowEndOnFail);
  type.Operation("SetAvailable", &Me::SetAvailable);
}

void OfferController_ManualAvailable::OnResponse(ResponseTypes response) {
  if (response != ResponseTypes::Failure || ShowEndOnFail) ShowOfferEnd();
}

// --- a charm ---------------------------------------------------------------------------------------------------------
static bool CanOffer(const ItemDataSO* charm) {
  const ItemAvailabilityService& items = *ItemsRepository::Availability;
  return charm && items.IsUnlockedByState(charm) && items.IsVisible(charm) && !items.IsPurchased(charm);
}

void OfferController_RandomCharm::Describe(Type<OfferController_RandomCharm>& type) {
  type.Base<OfferController>();
  type.Field("CharmsList", &OfferController_RandomCharm::CharmsList);
  type.Field("ShowEndOnFail", &OfferController_RandomCharm::ShowEndOnFail);
}

bool OfferController_RandomCharm::IsAvailable() const {
  return std::ranges::any_of(CharmsList->Items, CanOffer, &ItemsListSO::Entry::Get);
}

bool OfferController_RandomCharm::Prepare(DialogPopup& popup) {
  std::vector<ItemDataSO*> charms = CharmsList->GetItemsOfType<ItemDataSO>();
  std::erase_if(charms, std::not_fn(CanOffer));
  if (charms.empty()) return false;  // he got the last one while the offer waited
  // Kept for OnResponse, which buys the very charm that was drawn here.
  _selectedCharm = charms[size_t(Random::Range(0, int(charms.size())))];
  if (auto* view = popup.Self()->GetInChildren<SpecialOfferRandomCharmDialog>(true))
    view->SetData(_selectedCharm.Get());
  return true;
}

void OfferController_RandomCharm::OnResponse(ResponseTypes response) {
  if (response == ResponseTypes::Success) ItemsRepository::Availability->Buy(_selectedCharm.Get());
  if (response != ResponseTypes::Failure || ShowEndOnFail) ShowOfferEnd();
}

// --- for a video -----------------------------------------------------------------------------------------------------
void OfferController_VideoReward::Describe(Type<OfferController_VideoReward>& type) {
  type.Base<OfferController>();
  type.Field("RewardCooldown", &OfferController_VideoReward::RewardCooldown);
}

bool OfferController_VideoReward::IsAvailable() const {
  // With a RewardCooldown of 300 and the time at 1000, a last show at 700 or before allows the
  // offer.
  return TimeManager::TimeUtc() - RewardCooldown >= RewardedVideoController::LastShowTime();
}

void OfferController_VideoReward::OnCallOffer() {
  DialogPopup* popup = nullptr;
  DialogPopupBuilder::TryBuild(PopupReference, popup);
  Present(popup);
}

// --- for a time ------------------------------------------------------------------------------------------------------
void OfferController_Timed::Describe(Type<OfferController_Timed>& type) {
  using Me = OfferController_Timed;
  type.Base<OfferController>();
  type.Field("IsTimed", &Me::IsTimed);
  type.Field("DurationSecound", &Me::DurationSecound);
  type.Field("ShowEndOnFail", &Me::ShowEndOnFail);
  type.Operation("Run", &Me::Run);
  type.Operation("Stop", &Me::Stop);
  type.Operation("ResetAll", &Me::ResetAll);
}

// Reads the saved record on first use and keeps it in _record. An EndTime of -1 means that no
// countdown has begun.
OfferController_Timed::Stored& OfferController_Timed::Record() const {
  if (_record) return *_record;
  _record = {PlayerPrefsEx::GetLong(SaveKey() + "_EndTime", -1), PlayerPrefsEx::GetBool(SaveKey() + "_Taken")};
  // MendStart takes a start, so it is worked out from the end: 5000 with a duration of 3600 gives
  // 1400. When the start was changed the end moves with it, and the full duration stays.
  int64_t start = _record->EndTime - DurationSecound;
  if (TimeManager::MendStart(start, TimeManager::TimeUtc())) {
    _record->EndTime = start + DurationSecound;
    Store();  // else it would begin anew in every menu
  }
  return *_record;
}

void OfferController_Timed::Store() const {
  PlayerPrefsEx::SetLong(SaveKey() + "_EndTime", Record().EndTime);
  PlayerPrefsEx::SetBool(SaveKey() + "_Taken", Record().Taken);
  engine::Preferences::Flush();
}

void OfferController_Timed::Run() {
  // _isRunning is set for an untimed offer too, as IsAvailable asks for it. An end already saved
  // is kept, even a past one, so another start of the game doesn't prolong the offer.
  if (std::exchange(_isRunning, true) || !IsTimed || Record().EndTime >= 0) return;
  Record().EndTime = TimeManager::TimeUtc() + DurationSecound;
  Store();
}

void OfferController_Timed::ResetAll() {
  _record = {-1, false};
  Store();
}

bool OfferController_Timed::IsAvailable() const {
  return _isRunning && !Record().Taken && (!IsTimed || GetTimeLeftSeconds() > 0);
}

void OfferController_Timed::OnFrame() {
  if (_isRunning && _dialog && _dialog->TimeView) _dialog->TimeView->SetText(GetTimeLeftString());
}

void OfferController_Timed::OnResponse(ResponseTypes response) {
  if (response == ResponseTypes::Success) Record().Taken = true;
  // Noted whatever the response was. It stands before Store, whose Flush then covers it as well.
  PlayerPrefsEx::SetLong(SaveKey() + "_LastShowTime", TimeManager::TimeUtc());
  Store();
  if (response != ResponseTypes::Failure || ShowEndOnFail) ShowOfferEnd();
}

int OfferController_Timed::GetTimeLeftSeconds() const {
  if (!IsTimed) return -1;
  const int64_t now = TimeManager::TimeUtc(), end = Record().EndTime;
  // Capped in 64 bits before it becomes an int; a past end gives 0.
  return end > now ? int(std::min<int64_t>(end - now, INT32_MAX)) : 0;
}

std::string OfferController_Timed::GetTimeLeftString() const {
  if (!IsTimed) return "INFINITY";
  const int left = GetTimeLeftSeconds();
  // 3725 seconds give 1:02:05; hours aren't folded into days, so 90000 give 25:00:00.
  return left > 0 ? format("{}:{:02}:{:02}", left / 3600, left / 60 % 60, left % 60) : "EXPIRED";
}

// Works on the times handed in, not on the record. Seconds are cut off: 3725 left give 1:02, and
// less than a minute gives 0:00.
std::string OfferController_Timed::GetTimeLeftShortString(int64_t currentTime, int64_t endTime) {
  if (endTime <= currentTime) return "EXPIRED";
  const int64_t left = endTime - currentTime;
  return format("{}:{:02}", left / 3600, left / 60 % 60);
}
