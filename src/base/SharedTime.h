#pragma once

#include <string>

#include "base/Clock.h"

namespace veloria {

// A simulated time for tests in which several games and services play together. A test driver moves this time on,
// faster than the real clock, and it stands still in between. All processes of the test share it.
class SharedTime {
 public:
  // Makes `Clock` tell the simulated time in this file, also in processes that are forked later. Must be called before
  // the process has other threads. The first process creates the file. Throws Error if the file can't be used.
  static void Join(const std::string& file);
  // Makes `Clock` tell the real time again, for a process that no longer takes part in the simulation.
  static void Leave();

  // Moves the simulated time on for all processes. If any process is connected to others, this first waits until every
  // `Witness` has done its work of the present moment, so that no process runs ahead.
  static void MoveOn(Clock::duration step);

  // Removes a killed process from the file with the simulated time, so that the other processes don't wait for it.
  static void Forget(int process);

  // Marks this process as connected to others for as long as the object exists. Has no effect unless a test driver
  // controls the clock.
  class Guest {
   public:
    Guest();
    ~Guest();
    Guest(const Guest&) = delete;
    Guest& operator=(const Guest&) = delete;

   private:
    int seat_ = -1;
  };

  // Belongs to a thread that must finish its work of one moment before the simulated time moves on. If the thread is
  // stuck for a second, the time no longer waits for it until it goes on.
  class Witness {
   public:
    Witness();
    ~Witness();
    Witness(const Witness&) = delete;
    Witness& operator=(const Witness&) = delete;

    // Tells that this thread has done all its work up to the moment `seen`, and waits for the next moment. Waits no
    // longer than a millisecond, because some work, such as a message, can arrive at any time.
    void Await(Clock::time_point seen);

   private:
    const int seat_;
  };

 private:
  struct Page;
  static inline Page* page_ = nullptr;
};

}  // namespace veloria
