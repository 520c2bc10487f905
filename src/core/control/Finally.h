#pragma once

#include "engine/base/Log.h"

// Does something at the end of its block, however that is left: also when a routine is stopped in it.
template <class Work>
class Finally {
 public:
  explicit Finally(Work work) : _work(work) {}
  Finally(const Finally&) = delete;
  ~Finally() {
    try {
      _work();
    } catch (...) {
      engine::Log::Caught();
    }
  }

 private:
  Work _work;
};
