#pragma once

#include <string>

#include "base/Clock.h"

namespace veloria {

// The time of a played flow. A driver moves this time on, faster than the clock, and it stands still in between. All
// games and services of the flow share it, though they are different processes.
class SharedTime {
 public:
  // From now on `Clock` tells the time that lies in this file, also in processes that are forked later. Must be called
  // before the process has other threads. The first process creates the file. Throws Error if that is impossible.
  static void Join(const std::string& file);
  // Goes back to the real time. For a process that no longer runs anything that lives by the shared time.
  static void Leave();

  // Moves the time on for all processes. If anybody is connected to others, this first waits until all witnesses have
  // done their work of the present moment, so that no process runs ahead.
  static void MoveOn(Clock::duration step);

  // Stops waiting for a process that was killed.
  static void Forget(int process);

  // Exists while a process is connected to others. Without a driver this has no effect.
  class Guest {
   public:
    Guest();
    ~Guest();
    Guest(const Guest&) = delete;
    Guest& operator=(const Guest&) = delete;

   private:
    int seat_ = -1;
  };

  // Belongs to a thread that has to do its work of one moment before the next moment comes. A thread that is stuck for
  // a second is not waited for until it goes on.
  class Witness {
   public:
    Witness();
    ~Witness();
    Witness(const Witness&) = delete;
    Witness& operator=(const Witness&) = delete;

    // Tells that all work of this moment is done, and waits for the next moment. Waits no longer than a millisecond,
    // because some work doesn't come by time.
    void Await(Clock::time_point seen);

   private:
    const int seat_;
  };

 private:
  struct Page;
  static inline Page* page_ = nullptr;
};

}  // namespace veloria
