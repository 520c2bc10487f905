/*
 * Runs work on a few threads and brings its end back to the main thread. Start enters a job in
 * `jobs` and queues its work; a pool thread runs it, keeps the error's text and sets _finished;
 * Deliver then moves the job to `ready`, marks it done and calls `then`. Those two lists have no
 * lock, so Start and Deliver belong to the main thread, while the pool's mutex guards the queue.
 */
#include "engine/device/Worker.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace engine {

namespace {

std::atomic<bool> stopping = false;
std::vector<std::shared_ptr<Job>> jobs, ready;  // of the main thread

constexpr int Threads = 4;  // few: work mostly waits for disks and networks

class Pool {
 public:
  Pool() {
    for (int i = 0; i < Threads; ++i) _threads.emplace_back([this] { Serve(); });
  }
  ~Pool() {
    {
      std::lock_guard lock(_mutex);
      // Set under the lock although it is atomic: a thread between its check and its sleep would
      // otherwise miss the notice, and join would wait forever.
      stopping = true;
    }
    _added.notify_all();
    for (std::thread& thread : _threads) thread.join();
  }
  void Add(std::function<void()> work) {
    {
      std::lock_guard lock(_mutex);
      _queue.push_back(std::move(work));
    }
    _added.notify_one();
  }

 private:
  void Serve() {
    std::unique_lock lock(_mutex);
    while (true) {
      _added.wait(lock, [this] { return stopping || !_queue.empty(); });
      // Work still in the queue is dropped; work that runs is waited for by join.
      if (stopping) return;
      std::function<void()> work = std::move(_queue.front());
      _queue.pop_front();
      lock.unlock();
      work();
      // Frees what the work captured while the lock is open, so a destructor there can't hold up
      // or deadlock the pool.
      work = nullptr;
      lock.lock();
    }
  }

  std::mutex _mutex;
  std::condition_variable _added;
  std::deque<std::function<void()>> _queue;
  std::vector<std::thread> _threads;
};

Pool& ThePool() {
  static Pool pool;
  return pool;
}

}  // namespace

std::shared_ptr<Job> Worker::Start(std::function<void()> work, std::function<void()> then) {
  auto job = std::make_shared<Job>();
  job->_then = std::move(then);
  job->_asked = Clock::Frame();
  jobs.push_back(job);
  ThePool().Add([job, work = std::move(work)] {
    try {
      work();
    } catch (const std::exception& error) {
      job->_error = error.what();
    } catch (...) {
      job->_error = "An error without a text";
    }
    // Set last: Deliver reads _error only after it has seen this.
    job->_finished = true;
    job->_finished.notify_one();
  });
  return job;
}

void Worker::ForEach(size_t count, const std::function<void(size_t)>& work) {
  struct Counts {
    std::atomic<size_t> Begun = 0, Ended = 0;
  };
  // A worker that comes to it after the end finds nothing left, and never touches `work`.
  auto share = [counts = std::make_shared<Counts>(), count, &work] {
    for (size_t i; (i = counts->Begun++) < count;) {
      work(i);
      if (++counts->Ended == count) counts->Ended.notify_all();
    }
    return counts.get();
  };
  // The caller takes a share itself: a count of 3 asks for 2 helpers, 100 for 4, and 0 for none.
  for (size_t i = 1; i < std::min<size_t>(count, Threads + 1); ++i) ThePool().Add(share);
  Counts& counts = *share();
  for (size_t ended; (ended = counts.Ended) < count;) counts.Ended.wait(ended);
}

bool Worker::Stopping() { return stopping; }

void Worker::Deliver() {
  if (jobs.empty()) return;
  std::erase_if(jobs, [](const std::shared_ptr<Job>& job) {
    if (job->_asked == Clock::Frame()) return false;
    if (Clock::Stepped()) job->_finished.wait(false);
    const bool finished = job->_finished;  // asked once: it may end at any moment
    if (finished) ready.push_back(job);
    return finished;
  });
  // Runs after erase_if, since `then` may call Start, which adds to `jobs`.
  for (const std::shared_ptr<Job>& job : ready) {
    job->_done = true;
    if (!job->_then) {
      if (!job->_error.empty()) Log::Error(job->_error);
      continue;
    }
    try {
      job->_then();
    } catch (...) {
      Log::Caught();
    }
    job->_then = nullptr;
  }
  ready.clear();
}

}  // namespace engine
