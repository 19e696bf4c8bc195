#pragma once

#include <cstddef>
#include <future>
#include <type_traits>
#include <utility>

namespace veloria {

// How many threads can work at the same time. Gives 0 where the program can't start any, as in a browser's page.
std::size_t CountCores();

// Does this work on a thread of its own. Where there are no other threads, the work is done before this function ends.
template <typename Work>
std::future<std::invoke_result_t<Work>> DoInBackground(Work work) {
  if (CountCores() > 0) return std::async(std::launch::async, std::move(work));
  std::packaged_task<std::invoke_result_t<Work>()> task(std::move(work));
  task();
  return task.get_future();
}

}  // namespace veloria
