#pragma once

#include <atomic>
#include <thread>
#include <vector>

#include "tests/abuse/Doors.h"

namespace veloria::abuse {

// Strangers who walk by chance through every door of the services, in all bad manners, until this object ends. The same
// seed makes the same visits.
class Walk {
 public:
  Walk(const Host& host, unsigned seed);
  ~Walk();

  int Visits() const { return visits_; }

 private:
  void Visit(const Account& account, unsigned seed);

  const Host& host_;
  std::atomic<bool> isOver_ = false;
  std::atomic<int> visits_ = 0;
  std::vector<std::thread> threads_;
};

}  // namespace veloria::abuse
