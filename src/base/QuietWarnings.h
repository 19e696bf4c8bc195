#pragma once

namespace veloria::log {

// While an object of this class exists, the warnings of its thread are logged as mere information. It is used after a
// failure that is already in the log, such as a server that doesn't answer: all further warnings would only be
// consequences of it.
class QuietWarnings {
 public:
  explicit QuietWarnings(bool isTold) : former_(isNow_) { isNow_ = former_ || isTold; }
  ~QuietWarnings() { isNow_ = former_; }
  QuietWarnings(const QuietWarnings&) = delete;
  QuietWarnings& operator=(const QuietWarnings&) = delete;

  static bool IsNow() { return isNow_; }

 private:
  static inline thread_local bool isNow_ = false;
  const bool former_;
};

}  // namespace veloria::log
