#pragma once

#include <sched.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/data/Files.h"
#include "engine/data/Records.h"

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

// What a program of its own has left in its folder; without a file, what none has seen.
template <class Figures>
Figures ReadFigures(const std::filesystem::path& run) {
  static std::mutex reading;  // the first to read such a record makes the table for all
  std::lock_guard lock(reading);
  Figures figures;
  const std::filesystem::path file = run / "figures.json";
  if (std::filesystem::exists(file)) engine::FromJson(engine::ReadFile(file), figures);
  return figures;
}
