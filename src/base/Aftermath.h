#pragma once

namespace veloria::log {

// While this object exists, its thread's warnings count as information. It is for what only follows from a failure that
// the log has told already: if a server doesn't answer, everybody who has asked it would complain.
class Aftermath {
 public:
  explicit Aftermath(bool isTold) : former_(isNow_) { isNow_ = former_ || isTold; }
  ~Aftermath() { isNow_ = former_; }
  Aftermath(const Aftermath&) = delete;
  Aftermath& operator=(const Aftermath&) = delete;

  static bool IsNow() { return isNow_; }

 private:
  static inline thread_local bool isNow_ = false;
  const bool former_;
};

}  // namespace veloria::log
