/*
 * Leads a player to the store's review sheet, or to the store's page when the sheet can't be had.
 * Initialize requests the sheet ahead of time and RequestReview launches it. The two routines
 * share _reviewInfo, which holds a successful request until it is launched.
 */
#include "sdk/review/RateUsPlatform.h"

#include "engine/device/Device.h"

// Both routines use this object's members, so neither may run on after it.
AndroidRateUsPlatform::~AndroidRateUsPlatform() {
  engine::Routines::Stop(_fetch);
  engine::Routines::Stop(_request);
}

void AndroidRateUsPlatform::Initialize(const IRateUsConfig& config, const IRateUsSettings& settings, Component* host) {
  _config = &config;
  _settings = &settings;
  _host = host;
  if (!config.ShowNative()) return;
  if (!host) Log::Warning("[RateUs] The native review can't start without a host component");
  else if (!host->EnabledAndActive()) Log::Warning("[RateUs] The native review can't start: its host is disabled");
  else _fetch = host->StartRoutine(FetchReviewInfo());
}

Routine AndroidRateUsPlatform::FetchReviewInfo() {
  const std::shared_ptr<IReviewManager::Flow> flow = IReviewManager::DefaultInstance().RequestReviewFlow();
  co_await flow;
  Log::Info(format("[RateUs] Request flow of result Success: {}, Done: {}", flow->IsSuccessful(), flow->Done()));
  if (flow->IsSuccessful()) _reviewInfo = flow;
  else Log::Warning("Native Rate Us Init Error: " + flow->Error);
}

void AndroidRateUsPlatform::RequestReview() {
  // A routine needs an active host; without one the page opens straight away.
  if (!_host || !_host->Self()->Active() || !_config->ShowNative()) OpenStore();
  else if (!_request) _request = _host->StartRoutine(Request());
}

Routine AndroidRateUsPlatform::Request() {
  // Waits for a fetch under way instead of starting a second. If an earlier one ended without a
  // result, it is tried once more.
  if (_fetch) co_await Until([this] { return !_fetch; });
  else if (!_reviewInfo) co_await FetchReviewInfo();
  if (!_reviewInfo) {
    Log::Warning("Native Rate Us not initialized. Opening store.");
    OpenStore();
    co_return;
  }
  const std::shared_ptr<IReviewManager::Flow> flow = IReviewManager::DefaultInstance().LaunchReviewFlow(*_reviewInfo);
  // Cleared whatever comes of the launch, so the next RequestReview fetches a new request.
  _reviewInfo = nullptr;
  co_await flow;
  Log::Info(format("[RateUs] LaunchReviewFlow ended Success: {}, done: {}", flow->IsSuccessful(), flow->Done()));
  if (flow->IsSuccessful()) co_return;
  Log::Warning("Native Rate Us Launch Error: " + flow->Error);
  OpenStore();
}

void AndroidRateUsPlatform::OpenStore() const { engine::Device::OpenUrl(_settings->GooglePlayUrl()); }
