/*
 * Asks the player for a rating in two ways, and opens the legal pages for buttons. One component
 * runs the store's review flow as a routine and falls back to the store page. The other sets up
 * its own popup at start, waits for a quiet moment to show it, and keeps a saved flag so that an
 * answered popup stays away on later starts.
 */
#include "menus/options/ReviewController.h"

#include "core/attention/AttentionController.h"
#include "core/save/PlayerPrefsEx.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "missions/campaign/LocationsService.h"
#include "sdk/consent/TessaroPrivacyPolicy.h"
#include "sdk/review/RateUsPopup.h"

// --- ReviewController ------------------------------------------------------------------------------------------------
void ReviewController::Describe(Type<ReviewController>& type) {
  type.Field("StorePage", &ReviewController::StorePage);
  type.Operation("Call", &ReviewController::Call);
  type.Operation("ShowReview", &ReviewController::ShowReview);
  type.Operation("DirectlyOpen", &ReviewController::DirectlyOpen);
}

void ReviewController::Call() {
  Log::Info("ReviewController call");
  ShowReview();
}

void ReviewController::ShowReview() {
  // The handle of the running routine is the guard: a second click doesn't start a second request
  // beside it.
  if (!_review) _review = StartRoutine(ShowReviewIE());
}

void ReviewController::DirectlyOpen() { engine::Device::OpenUrl(StorePage); }

Routine ReviewController::ShowReviewIE() {
  IReviewManager& store = IReviewManager::DefaultInstance();
  std::shared_ptr<IReviewManager::Flow> flow = store.RequestReviewFlow();
  co_await flow;
  if (flow->IsSuccessful()) {
    // The same variable takes the result of the launch, so the one check at the end covers both a
    // failed request and a failed launch.
    flow = store.LaunchReviewFlow(*flow);
    co_await flow;
  }
  if (!flow->IsSuccessful()) DirectlyOpen();
}

// --- ReviewControllerTS ----------------------------------------------------------------------------------------------
void ReviewControllerTS::Describe(Type<ReviewControllerTS>& type) {
  type.Field("Config", &ReviewControllerTS::Config);
  type.Field("Popup", &ReviewControllerTS::Popup);
  type.Field("_showKey", &ReviewControllerTS::_showKey);
  type.Operation("ShowReset", &ReviewControllerTS::ShowReset);
}

bool ReviewControllerTS::Showed() const { return PlayerPrefsEx::GetBool(_showKey); }

// Flushed at once, so that the answer isn't lost if the game is closed soon after.
void ReviewControllerTS::SetShowed(bool showed) {
  PlayerPrefsEx::SetBool(_showKey, showed);
  engine::Preferences::Flush();
}

void ReviewControllerTS::OnStart() { StartRoutine(ShowIE()); }

// The handlers are added before the popup can be seen. Closing it counts as an answer just as
// rating does, since both set the flag.
Routine ReviewControllerTS::ShowIE() {
  Popup->OnClose.Add(this, &ReviewControllerTS::OnClose);
  Popup->OnRated.Add(this, [this](int) { OnClose(); });  // that is an answer, too
  Popup->Initialize(Config.Get(), nullptr, this);
  // Checked once for each start: with a start level of 5, index 4 ends the routine here, and
  // reaching 5 later counts from the next start on.
  if (Showed() || LocationsService::GetGlobalLevelIndex() < Config->StartLevel()) co_return;
  // The free time must be unbroken. A finger or a waiting popup at 0.4 seconds sets it back to 0,
  // and the full half second has to pass again.
  for (float free = 0; free < FreeTime; free += Clock::GameStep()) {
    const bool asked = AttentionController::GetQueueCount() > 0 || AttentionController::IsBusy;
    if (asked || !engine::Input::Fingers().empty()) free = 0;
    co_await NextFrame();
  }
  Popup->Self()->SetActive(true);
}

// --- PrivacyPolicyCaller ---------------------------------------------------------------------------------------------
void PrivacyPolicyCaller::Describe(Type<PrivacyPolicyCaller>& type) {
  type.Operation("OpenPrivatePolicy", &PrivacyPolicyCaller::OpenPrivatePolicy);
  type.Operation("OpenTermsOfUse", &PrivacyPolicyCaller::OpenTermsOfUse);
}

void PrivacyPolicyCaller::OpenPrivatePolicy() { TessaroPrivacyPolicy::ShowPrivacyPolicy(); }
void PrivacyPolicyCaller::OpenTermsOfUse() { TessaroPrivacyPolicy::ShowTermsOfUse(); }
