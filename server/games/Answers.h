#pragma once

#include <chrono>
#include <functional>
#include <future>
#include <type_traits>
#include <utility>
#include <vector>

namespace veloria::server {

// What a table has asked the rest of the server, each with what follows from the answer. The table plays on meanwhile.
class Answers {
 public:
  // Calls `next` with the answer as soon as it is there: now, or in one of the next ticks.
  template <typename Answer, typename Next>
  void Await(std::future<Answer> answer, Next next) {
    Look([answer = answer.share(), next = std::move(next)] {
      if (answer.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
      if constexpr (std::is_void_v<Answer>) {
        next();
      } else {
        next(answer.get());
      }
      return true;
    });
  }
  bool AreAwaited() const { return !waiting_.empty(); }
  void Tick() {
    for (auto& isDone : std::exchange(waiting_, {})) Look(std::move(isDone));
  }

 private:
  void Look(std::function<bool()> isDone) {
    if (!isDone()) waiting_.push_back(std::move(isDone));
  }

  std::vector<std::function<bool()>> waiting_;
};

}  // namespace veloria::server
