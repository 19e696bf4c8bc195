#pragma once

#include <atomic>
#include <map>
#include <mutex>
#include <thread>

#include "tests/abuse/Doors.h"

namespace veloria::abuse {

// Players who behave, and ask all servers for something again and again. They notice whether strangers hold them up.
class Honest {
 public:
  explicit Honest(const Host& host);
  ~Honest();

  // Says how long each server's slowest answer took since the last call.
  std::string Slowest();
  // The longest of these waits, in milliseconds.
  double LongestWait();
  // How often one of them lost their connection.
  int Losses() const { return losses_; }

 private:
  // Asks as long as this object exists. `ask` gives false if there was no answer.
  void Repeat(const char* server, const std::function<std::function<bool()>()>& connect);

  std::atomic<bool> isOver_ = false;
  std::atomic<int> losses_ = 0;
  std::mutex mutex_;
  std::map<std::string, double> slowest_;
  std::vector<std::thread> threads_;
};

}  // namespace veloria::abuse
