/*
 * Starts programs with posix_spawnp, which searches PATH for the name, and collects their exit
 * status with waitpid.
 */
#include "engine/platform/Programs.h"

#include <spawn.h>
#include <sys/wait.h>

extern char** environ;

namespace veloria {

std::optional<pid_t> StartProgram(std::vector<std::string> words) {
  std::vector<char*> pointers;
  for (std::string& word : words) pointers.push_back(word.data());
  pointers.push_back(nullptr);
  pid_t process = 0;
  if (posix_spawnp(&process, pointers[0], nullptr, nullptr, pointers.data(), environ) != 0) return std::nullopt;
  return process;
}

bool RunProgram(std::vector<std::string> words) {
  const auto process = StartProgram(std::move(words));
  int status = 0;
  // The status is 0 only after a normal exit with code 0, not after a signal.
  return process && waitpid(*process, &status, 0) == *process && status == 0;
}

}  // namespace veloria
