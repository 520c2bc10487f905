#pragma once

#include "Common.h"

// The app store's service that lets players review the game without leaving it. Routines wait for its two steps.
class IReviewManager {
 public:
  static IReviewManager& DefaultInstance();  // defined by whatever stands for it on this platform
  virtual ~IReviewManager() = default;

  struct Flow : engine::AsyncOperation {
    bool IsDone = false;
    std::string Error;  // the name of its code; empty when there is none

    bool Done() const override { return IsDone; }
    bool IsSuccessful() const { return IsDone && Error.empty(); }
  };
  virtual std::shared_ptr<Flow> RequestReviewFlow() = 0;
  virtual std::shared_ptr<Flow> LaunchReviewFlow(const Flow& request) = 0;  // a successful request serves once
};
