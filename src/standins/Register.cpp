#include "Game.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Frame.h"
#include "sdk/consent/PrivacyPolicyService.h"
#include "sdk/kernel/Tessaro.h"
#include "standins/Standins.h"
#include "standins/ads/AdvertCard.h"
#include "standins/consent/UserMessagingPlatform.h"
#include "standins/consent/WebView.h"

namespace {

// Where nobody sits at the screen, the script stands in for the player too.
void AnswerPrivacyWindow() {
  if (!Standins::Ask("Player.Privacy")["accepted"].Bool()) return;
  for (std::string_view key : {IPrivacyPolicyService::GdprKey, IPrivacyPolicyService::TcfGdprKey})
    engine::Preferences::SetInt(key, 1);
}

}  // namespace

void RegisterStandins() {
  Types::Add<StandinScript>();
  Types::Add<StandinWindow, AdvertCard, ConsentFormWindow, WebPages, WebPageWindow>();
  engine::Frame::At(engine::Step::Input, &StandinWindow::TakeKeys, -40);  // behind the developer's panels
  Tessaro::OnInitializationStarted.Add(nullptr, &AnswerPrivacyWindow);
}
