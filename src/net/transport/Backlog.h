#pragma once

#include <cstddef>
#include <functional>

namespace veloria::net {

// Counts what waits to be sent over one link, because its peer doesn't read. All links of the program together may only
// hold so much; otherwise the one that holds the most has to go. Any thread may use this class.
class Backlog {
 public:
  static constexpr const char* reason = "it reads nothing, and too much waits for all";

  // `end` is called at most once, on any thread, and must not end the link before it returns.
  explicit Backlog(std::function<void()> end);
  ~Backlog();
  Backlog(const Backlog&) = delete;
  Backlog& operator=(const Backlog&) = delete;

  // Sets how many bytes wait now.
  void Set(std::size_t size);

 private:
  const std::function<void()> end_;
  std::size_t size_ = 0;
  bool isOver_ = false;
};

}  // namespace veloria::net
