#pragma once

#include <functional>
#include <memory>

namespace veloria {

// Carries work from other threads to the main thread, which empties it completely once a frame.
class MainThreadQueue {
 public:
  // One sender's line into the queue. Closing it drops its waiting work and releases its blocked senders, so the main
  // thread can dispose of a connection whose threads are just now waiting for that same main thread.
  class Link {
   public:
    explicit Link(MainThreadQueue& queue);
    ~Link();
    Link(const Link&) = delete;
    Link& operator=(const Link&) = delete;

    // Runs `work` on the main thread in one of its next frames, unless the link is closed before.
    void Post(std::function<void()> work);

    // The same, but waits until it has run; false when the link was closed first. On the main thread it runs at once.
    bool Send(std::function<void()> work);

    // May be called on any thread, and more than once. Never waits.
    void Close();

   private:
    struct State;
    MainThreadQueue& queue_;
    std::shared_ptr<State> state_;
  };

  // The thread that makes the queue is its main thread.
  MainThreadQueue();
  ~MainThreadQueue();
  MainThreadQueue(const MainThreadQueue&) = delete;
  MainThreadQueue& operator=(const MainThreadQueue&) = delete;

  void Post(std::function<void()> work);

  // Runs everything that waits, also what arrives meanwhile; logs what a piece of work throws, and goes on.
  void Drain();

  bool IsMainThread() const;

 private:
  struct Inside;
  std::shared_ptr<Inside> inside_;
};

}  // namespace veloria
