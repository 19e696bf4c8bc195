#pragma once

#include <string>

#include "base/Clock.h"

namespace veloria {

// The time of a play that is led by a driver, which runs games faster than the clock. It is one for all of the play's
// processes, games and services, and stands still until somebody moves it on.
class SharedTime {
 public:
  // From now on Clock tells the time that lies in this file, also in processes forked later. To be called before there
  // are other threads. The first process makes the file. Throws Error when it can't.
  static void Join(const std::string& file);
  // Back to the real time, for a process in which nobody is left who lived by this one.
  static void Leave();

  // Moves the time on for everybody. While anybody is connected to others, that waits until all witnesses have seen the
  // present moment, so that nobody runs ahead.
  static void MoveOn(Clock::duration step);

  // Waits no longer for a process that was killed.
  static void Forget(int process);

  // Somebody who is connected to others; without a driver this means nothing.
  class Guest {
   public:
    Guest();
    ~Guest();
    Guest(const Guest&) = delete;
    Guest& operator=(const Guest&) = delete;

   private:
    int seat_ = -1;
  };

  // A thread that has to do what is due at one moment before the next one comes. Whoever is stuck for a second isn't
  // waited for until he goes on.
  class Witness {
   public:
    Witness();
    ~Witness();
    Witness(const Witness&) = delete;
    Witness& operator=(const Witness&) = delete;

    // Tells that all work of this moment is done, and waits for the next one; for a millisecond at most, since there is
    // work that doesn't come by time.
    void Await(Clock::time_point seen);

   private:
    const int seat_;
  };

 private:
  struct Page;
  static inline Page* page_ = nullptr;
};

}  // namespace veloria
