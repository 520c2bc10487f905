#include "menus/options/ReviewController.h"

#include "core/attention/AttentionController.h"
#include "core/save/PlayerPrefsEx.h"
#include "core/screens/PopupContainer.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/widgets/TapGuard.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "missions/campaign/MissionContext.h"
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
  if (!_review) _review = StartRoutine(ShowReviewIE());
}

void ReviewController::DirectlyOpen() { engine::Device::OpenUrl(StorePage); }

Routine ReviewController::ShowReviewIE() {
  IReviewManager& store = IReviewManager::DefaultInstance();
  std::shared_ptr<IReviewManager::Flow> flow = store.RequestReviewFlow();
  co_await flow;
  if (flow->IsSuccessful()) {
    flow = store.LaunchReviewFlow(*flow);
    co_await flow;
  }
  if (!flow->IsSuccessful()) DirectlyOpen();
}

// --- ReviewControllerTS ----------------------------------------------------------------------------------------------
void ReviewControllerTS::Describe(Type<ReviewControllerTS>& type) {
  type.Field("Config", &ReviewControllerTS::Config);
  type.Field("Popup", &ReviewControllerTS::Popup);
  type.Field("Veil", &ReviewControllerTS::Veil);
  type.Field("_showKey", &ReviewControllerTS::_showKey);
  type.Operation("ShowReset", &ReviewControllerTS::ShowReset);
}

bool ReviewControllerTS::Showed() const { return PlayerPrefsEx::GetBool(_showKey); }

void ReviewControllerTS::SetShowed(bool showed) {
  PlayerPrefsEx::SetBool(_showKey, showed);
  engine::Preferences::Flush();
}

void ReviewControllerTS::LiftVeil() {
  if (!Veil) return;
  Veil->ShowForce();
  Veil->Hide();
}

void ReviewControllerTS::OnStart() { StartRoutine(ShowIE()); }

Routine ReviewControllerTS::ShowIE() {
  Popup->OnClose.Add(this, &ReviewControllerTS::OnClose);
  Popup->OnChosen.Add(this, &ReviewControllerTS::OnClose);
  Popup->OnClose.Add(this, &ReviewControllerTS::LiftVeil);
  Popup->OnRated.Add(this, [this](int) { LiftVeil(); });
  Popup->Initialize(Config.Get(), nullptr, this);
  if (Showed() || LocationsService::GetGlobalLevelIndex() < Config->StartLevel()) co_return;
  // Who has only just started the game wants to play, and who has just lost is in no mood.
  if (!MissionContext::Level || LocationsService::GetPreviousLevelDefeated()) co_return;
  // Who has just touched something is on his way.
  for (float quiet = 0; quiet < QuietTime; quiet += Clock::GameStep()) {
    const bool asked = AttentionController::GetQueueCount() > 0 || AttentionController::IsBusy;
    if (asked || PopupContainer::HoldsDialog() || !engine::Input::Fingers().empty()) quiet = 0;
    co_await NextFrame();
  }
  const Ref<engine::CanvasGroup> touches = Popup->Get<engine::CanvasGroup>();
  touches->BlocksTouches = false;  // but its window does
  Popup->Self()->SetActive(true);
  // So is who taps beside the window as it comes: that goes to what he meant, and is his answer.
  while (engine::TapGuard::HoldsFor(Popup->Self()) > 0 && Popup->Self()->Active()) {
    co_await NextFrame();
    if (!IsTouchedBeside()) continue;
    Popup->Close();
    co_return SetShowed(true);
  }
  touches->BlocksTouches = true;
}

bool ReviewControllerTS::IsTouchedBeside() const {
  return std::ranges::any_of(engine::Input::Fingers(), [this](const engine::Finger& finger) {
    return !finger.Element || !finger.Element->IsBelow(Popup->Self());
  });
}

// --- PrivacyPolicyCaller ---------------------------------------------------------------------------------------------
void PrivacyPolicyCaller::Describe(Type<PrivacyPolicyCaller>& type) {
  type.Operation("OpenPrivatePolicy", &PrivacyPolicyCaller::OpenPrivatePolicy);
  type.Operation("OpenTermsOfUse", &PrivacyPolicyCaller::OpenTermsOfUse);
}

void PrivacyPolicyCaller::OpenPrivatePolicy() { TessaroPrivacyPolicy::ShowPrivacyPolicy(); }
void PrivacyPolicyCaller::OpenTermsOfUse() { TessaroPrivacyPolicy::ShowTermsOfUse(); }
