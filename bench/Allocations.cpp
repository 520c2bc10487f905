/*
 * Replaces the global operator new with one that counts the call, tells the listener if one is
 * set, and takes the memory from malloc.
 */
#include <atomic>
#include <cstdlib>
#include <new>

#include "bench/Bench.h"

// This program counts every call of operator new, the libraries' too.
static std::atomic<long> count = 0;

static void (*listener)() = nullptr;

long Allocations() { return count; }
void SetAllocationListener(void (*called)()) { listener = called; }

void* operator new(size_t size) {
  count.fetch_add(1, std::memory_order_relaxed);
  if (listener) listener();
  // malloc(0) may return null, which would read as a failure.
  if (void* memory = std::malloc(size ? size : 1)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
