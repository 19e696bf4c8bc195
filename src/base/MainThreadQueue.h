#pragma once

#include <functional>
#include <memory>

namespace veloria {

// Carries work from other threads to the main thread, which does all waiting work once a frame.
class MainThreadQueue {
 public:
  // The connection between one sender and the queue. Closing a link drops the sender's waiting work and releases a
  // blocked sender. So the main thread can destroy a connection even while that connection's threads wait for the main
  // thread.
  class Link {
   public:
    explicit Link(MainThreadQueue& queue);
    ~Link();
    Link(const Link&) = delete;
    Link& operator=(const Link&) = delete;

    // Runs `work` on the main thread in one of its next frames, unless the link is closed before.
    void Post(std::function<void()> work);

    // Runs `work` on the main thread and waits for its end. Gives false if the link was closed first. On the main
    // thread the work runs at once.
    bool Send(std::function<void()> work);

    // May be called on any thread, and more than once. Never waits.
    void Close();

   private:
    struct State;
    MainThreadQueue& queue_;
    std::shared_ptr<State> state_;
  };

  // The thread that creates the queue counts as the main thread.
  MainThreadQueue();
  ~MainThreadQueue();
  MainThreadQueue(const MainThreadQueue&) = delete;
  MainThreadQueue& operator=(const MainThreadQueue&) = delete;

  void Post(std::function<void()> work);

  // Does all waiting work, and also what arrives meanwhile. If a piece of work throws, that is logged and the next one
  // runs.
  void Drain();

  bool IsMainThread() const;

 private:
  struct Inside;
  std::shared_ptr<Inside> inside_;
};

}  // namespace veloria
