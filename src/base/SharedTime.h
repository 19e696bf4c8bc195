#pragma once

#include <string>

#include "base/Clock.h"

namespace veloria {

// A simulated clock for tests in which several games and servers run together. All their processes see the same time.
// It changes only when the test moves it forward, which can be faster than real time.
class SharedTime {
 public:
  // Makes `Clock` tell the simulated time in this file, also in processes that are forked later. Must be called before
  // the process has other threads. The first process creates the file. Throws Error if the file can't be used.
  static void Join(const std::string& file);
  // Makes `Clock` tell the real time again, for a process that no longer takes part in the simulation.
  static void Leave();

  // Moves the simulated clock forward for all processes. If processes are connected to each other, this first waits
  // until every thread with a `Witness` has finished its work, so that no process gets ahead of the others.
  static void MoveOn(Clock::duration step);

  // Removes a killed process from the file with the simulated time, so that the other processes don't wait for it.
  static void Forget(int process);

  // A connection to a server owns an object of this class. As long as any process has one, the simulated clock only
  // moves forward when every thread with a `Witness` has finished its work. Has no effect with the real clock.
  class Guest {
   public:
    Guest();
    ~Guest();
    Guest(const Guest&) = delete;
    Guest& operator=(const Guest&) = delete;

   private:
    int seat_ = -1;
  };

  // A thread that owns a `Witness` must finish its work before the simulated clock moves forward. If the thread is
  // stuck for a second, the clock stops waiting for it until the thread continues.
  class Witness {
   public:
    Witness();
    ~Witness();
    Witness(const Witness&) = delete;
    Witness& operator=(const Witness&) = delete;

    // Tells the simulated clock that this thread has finished its work, and when it has to work again. Gives false if
    // that is now.
    bool Finish(Clock::time_point due);
    // A new file descriptor that becomes readable when this thread has to work, and that `Finish` empties. The caller
    // closes it.
    int WakeDescriptor() const;

   private:
    const int seat_;
    const int bell_;
  };

 private:
  struct Page;
  static inline Page* page_ = nullptr;
  static inline std::string bells_;  // the beginning of the addresses at which threads with a `Witness` are woken
  static inline int ringer_ = -1;    // the socket by which this process wakes them
};

}  // namespace veloria
