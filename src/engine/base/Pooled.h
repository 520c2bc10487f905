#pragma once

#include "engine/base/Routine.h"

namespace engine {

// Keeps what comes and goes during play in the pool of routine frames, so that making it again asks for no memory. For
// the main thread only:
//
//   auto search = std::allocate_shared<Search>(Pooled<Search>());
template <class T>
struct Pooled {
  using value_type = T;

  Pooled() = default;
  template <class U>
  Pooled(const Pooled<U>&) {}

  T* allocate(size_t count) { return static_cast<T*>(detail::TakeFrame(count * sizeof(T))); }
  void deallocate(T* first, size_t count) { detail::GiveFrame(first, count * sizeof(T)); }
  bool operator==(const Pooled&) const { return true; }
};

}  // namespace engine
