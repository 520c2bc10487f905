#pragma once

#include <concepts>

#include "engine/base/Pooled.h"
#include "teammatch/fighter/PVPNavigationResult.h"

// What is called when a request for a place is answered. The result counts only when one was found.
//
// The fighters ask several times a second: unlike a std::function, it keeps in the pool whatever it captures.
class NavigationAnswer {
 public:
  NavigationAnswer() = default;  // nobody listens
  template <std::invocable<bool, const PVPNavigationResult&> F>
  requires(!std::same_as<F, NavigationAnswer>) NavigationAnswer(F answer)
      : _call(std::allocate_shared<CallOf<F>>(engine::Pooled<CallOf<F>>(), std::move(answer))) {}

  explicit operator bool() const { return bool(_call); }
  void operator()(bool found, const PVPNavigationResult& result) const { _call->Run(found, result); }

 private:
  struct Call {
    virtual ~Call() = default;
    virtual void Run(bool found, const PVPNavigationResult& result) = 0;
  };
  template <class F>
  struct CallOf final : Call {
    explicit CallOf(F&& answer) : Answer(std::move(answer)) {}
    void Run(bool found, const PVPNavigationResult& result) override { Answer(found, result); }
    F Answer;
  };
  std::shared_ptr<Call> _call;
};
