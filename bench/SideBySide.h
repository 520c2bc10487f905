#pragma once

#include <sched.h>

#include <algorithm>
#include <atomic>
#include <thread>
#include <vector>

// The processor's cores that this program may use: `taskset -c 0-2` leaves it three.
inline unsigned Cores() {
  cpu_set_t ours;
  return sched_getaffinity(0, sizeof ours, &ours) ? std::thread::hardware_concurrency() : unsigned(CPU_COUNT(&ours));
}

// Calls work(0) to work(count - 1), so many at once, and comes back when all are done.
template <class Work>
void SideBySide(int count, unsigned atOnce, const Work& work) {
  std::atomic<int> next = 0;
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::max(atOnce, 1u); ++i)
    threads.emplace_back([&] {
      for (int each; (each = next++) < count;) work(each);
    });
}
