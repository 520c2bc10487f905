#pragma once

#include <string>

#include "Common.h"

// The app store's service that lets players review the game without leaving it. There is no store here: every request
// fails, unless Available says that one shall be played.
class ReviewManager {
 public:
  class Flow : public engine::AsyncOperation {
   public:
    explicit Flow(bool successful) : _successful(successful), _asked(Clock::Frame()) {}
    bool Done() const override { return Clock::Frame() > _asked; }
    bool IsSuccessful() const { return _successful; }

   private:
    bool _successful;
    int64_t _asked;
  };

  static inline bool Available = false;
  static inline int Launched = 0;  // reviews that were shown

  std::shared_ptr<Flow> RequestReviewFlow() { return std::make_shared<Flow>(Available); }
  std::shared_ptr<Flow> LaunchReviewFlow(const Flow& request) {
    Launched += request.IsSuccessful();
    return std::make_shared<Flow>(request.IsSuccessful());
  }
};
