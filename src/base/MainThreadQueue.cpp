#include "base/MainThreadQueue.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "base/Log.h"

namespace veloria {

struct MainThreadQueue::Inside {
  std::mutex mutex;
  std::deque<std::function<void()>> waiting;
  std::atomic<bool> isEmpty = true;  // spares a frame without work the lock, and spares senders a fight for it
  std::thread::id mainThread = std::this_thread::get_id();
};

struct MainThreadQueue::Link::State {
  std::mutex mutex;
  std::condition_variable changed;
  bool closed = false;
};

MainThreadQueue::MainThreadQueue() : inside_(std::make_shared<Inside>()) {}
MainThreadQueue::~MainThreadQueue() = default;

void MainThreadQueue::Post(std::function<void()> work) {
  std::scoped_lock lock(inside_->mutex);
  inside_->waiting.push_back(std::move(work));
  inside_->isEmpty = false;
}

void MainThreadQueue::Drain() {
  while (!inside_->isEmpty) {
    std::function<void()> work;
    {
      std::scoped_lock lock(inside_->mutex);
      if (inside_->waiting.empty()) return;
      work = std::move(inside_->waiting.front());
      inside_->waiting.pop_front();
      inside_->isEmpty = inside_->waiting.empty();
    }
    log::Guard("Main-thread work", work);
  }
}

bool MainThreadQueue::IsMainThread() const { return std::this_thread::get_id() == inside_->mainThread; }

MainThreadQueue::Link::Link(MainThreadQueue& queue) : queue_(queue), state_(std::make_shared<State>()) {}
MainThreadQueue::Link::~Link() { Close(); }

void MainThreadQueue::Link::Post(std::function<void()> work) {
  queue_.Post([state = state_, work = std::move(work)] {
    {
      std::scoped_lock lock(state->mutex);
      if (state->closed) return;
    }
    work();
  });
}

bool MainThreadQueue::Link::Send(std::function<void()> work) {
  struct Errand {
    std::function<void()> work;
    bool begun = false;
    bool done = false;
  };
  auto errand = std::make_shared<Errand>();
  errand->work = std::move(work);
  auto state = state_;
  const auto run = [state, errand] {
    {
      std::scoped_lock lock(state->mutex);
      if (state->closed) return;
      errand->begun = true;
    }
    log::Guard("Main-thread work", errand->work);
    std::scoped_lock lock(state->mutex);
    errand->done = true;
    state->changed.notify_all();
  };
  if (queue_.IsMainThread()) {
    run();
    return errand->done;
  }
  queue_.Post(run);
  std::unique_lock lock(state->mutex);
  // Work that has begun may use what its sender holds. So closing the link doesn't release the sender before this work
  // has ended.
  state->changed.wait(lock, [&] { return errand->done || (state->closed && !errand->begun); });
  return errand->done;
}

void MainThreadQueue::Link::Close() {
  std::scoped_lock lock(state_->mutex);
  state_->closed = true;
  state_->changed.notify_all();
}

}  // namespace veloria
