#pragma once

#include "sdk/review/IReviewManager.h"
#include "sdk/review/RateUsConfig.h"

// Takes a pleased player on to the store. Config and settings must outlive it; its routines run on the host.
class IRateUsPlatform {
 public:
  virtual ~IRateUsPlatform() = default;
  virtual void Initialize(const IRateUsConfig& config, const IRateUsSettings& settings, Component* host) = 0;
  virtual void RequestReview() = 0;
};

// Prepares the store's review sheet ahead, and opens the store's page where that is off or fails.
class AndroidRateUsPlatform : public IRateUsPlatform {
 public:
  ~AndroidRateUsPlatform() override;
  void Initialize(const IRateUsConfig& config, const IRateUsSettings& settings, Component* host) override;
  void RequestReview() override;

 private:
  Routine FetchReviewInfo();
  Routine Request();
  void OpenStore() const;

  const IRateUsConfig* _config = nullptr;
  const IRateUsSettings* _settings = nullptr;
  Ref<Component> _host;
  std::shared_ptr<IReviewManager::Flow> _reviewInfo;  // until it is used
  RoutineHandle _fetch, _request;
};

// The platform that this program runs on.
class RateUsPlatformHandler {
 public:
  RateUsPlatformHandler(const IRateUsConfig& config, const IRateUsSettings& settings, Component* host)
      : _platform(std::make_unique<AndroidRateUsPlatform>()) {
    _platform->Initialize(config, settings, host);
  }
  void RequestReview() { _platform->RequestReview(); }

 private:
  std::unique_ptr<IRateUsPlatform> _platform;
};
