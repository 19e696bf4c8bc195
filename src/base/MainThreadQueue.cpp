/*
 * Keeps posted functions in a deque behind a mutex and runs them in order of arrival on the thread
 * that calls Drain. Post signals both the condition variable, on which DrainUntil sleeps, and the
 * optional wake function.
 */
#include "base/MainThreadQueue.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "base/Log.h"
#include "base/LongestWork.h"

namespace veloria {

namespace {

std::chrono::nanoseconds longestWork = std::chrono::nanoseconds::max();

}  // namespace

void SetLongestWork(std::chrono::nanoseconds longest) { longestWork = longest; }

struct MainThreadQueue::Inside {
  std::mutex mutex;
  std::condition_variable hasWork;
  std::deque<std::function<void()>> waiting;
  std::function<void()> wake;
  // Whether no functions are waiting. The main thread can read this without locking `mutex`.
  std::atomic<bool> isEmpty = true;
  std::thread::id mainThread = std::this_thread::get_id();
};

MainThreadQueue::MainThreadQueue() : inside_(std::make_shared<Inside>()) {}
MainThreadQueue::~MainThreadQueue() = default;

void MainThreadQueue::Post(std::function<void()> work) {
  std::scoped_lock lock(inside_->mutex);
  inside_->waiting.push_back(std::move(work));
  inside_->isEmpty = false;
  inside_->hasWork.notify_one();
  // Runs with the mutex held, so the wake function must not call Post or WakeBy itself.
  if (inside_->wake) inside_->wake();
}

void MainThreadQueue::WakeBy(std::function<void()> wake) {
  std::scoped_lock lock(inside_->mutex);
  inside_->wake = std::move(wake);
}

void MainThreadQueue::Drain() {
  const auto begin = std::chrono::steady_clock::now();
  while (!inside_->isEmpty) {
    std::function<void()> work;
    {
      // The lock ends before the function runs, so that work can itself call Post.
      std::scoped_lock lock(inside_->mutex);
      if (inside_->waiting.empty()) return;
      work = std::move(inside_->waiting.front());
      inside_->waiting.pop_front();
      inside_->isEmpty = inside_->waiting.empty();
    }
    log::Guard("Main-thread work", work);
    // Checked only after a function has run, so even a tiny limit lets each call make progress.
    if (std::chrono::steady_clock::now() - begin > longestWork) return;
  }
}

void MainThreadQueue::DrainUntil(std::chrono::steady_clock::time_point end) {
  const auto waits = [&] {
    std::unique_lock lock(inside_->mutex);
    // Gives true for waiting work even after `end`, so what Drain left behind at its limit still
    // runs.
    return inside_->hasWork.wait_until(lock, end, [&] { return !inside_->waiting.empty(); });
  };
  while (waits()) Drain();
}

bool MainThreadQueue::IsMainThread() const { return std::this_thread::get_id() == inside_->mainThread; }

void MainThreadQueue::Link::Post(std::function<void()> work) {
  // The function shares ownership of the flag, so it can check it even after the Link is gone.
  queue_.Post([isClosed = isClosed_, work = std::move(work)] {
    if (!*isClosed) work();
  });
}

}  // namespace veloria
