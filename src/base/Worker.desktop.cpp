#include "base/Worker.h"

#include <signal.h>
#include <sys/resource.h>

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "base/Log.h"

namespace veloria {

class Worker::Thread {
 public:
  ~Thread() {
    {
      std::scoped_lock lock(mutex_);
      isEnding_ = true;
    }
    arrival_.notify_one();
    thread_.join();
  }

  void Do(std::function<void()> work) {
    {
      std::scoped_lock lock(mutex_);
      waiting_.push_back(std::move(work));
    }
    arrival_.notify_one();
  }

 private:
  void Run();

  std::mutex mutex_;  // must be locked to use `waiting_` and `isEnding_`
  std::deque<std::function<void()>> waiting_;
  bool isEnding_ = false;
  std::condition_variable arrival_;
  std::thread thread_{[this] { Run(); }};
};

void Worker::Thread::Run() {
  // Blocks all signals on this thread, since only the main thread handles them.
  sigset_t all;
  sigfillset(&all);
  pthread_sigmask(SIG_BLOCK, &all, nullptr);
  // Gives this thread a lower priority than the one that draws the game. On Linux this call affects only the calling
  // thread.
  setpriority(PRIO_PROCESS, 0, 5);
  std::unique_lock lock(mutex_);
  while (true) {
    arrival_.wait(lock, [this] { return isEnding_ || !waiting_.empty(); });
    if (isEnding_) return;
    const std::function<void()> work = std::move(waiting_.front());
    waiting_.pop_front();
    lock.unlock();
    log::Guard("Worker", work);
    lock.lock();
  }
}

Worker::Worker(MainThreadQueue& queue) : link_(queue), thread_(std::make_unique<Thread>()) {}

Worker::~Worker() { link_.Close(); }

void Worker::Do(std::function<void()> work) { thread_->Do(std::move(work)); }

}  // namespace veloria
