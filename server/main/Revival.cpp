#include "server/main/Revival.h"

#include <arpa/inet.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstring>
#include <iostream>

#include "base/Error.h"
#include "base/Random.h"

namespace veloria::server {

namespace {

// Services that live longer than this have started well, so an attack every few seconds never ends them for good.
constexpr std::chrono::seconds startTakes{1};
constexpr int mostEarlyDeaths = 10;
using RealClock = std::chrono::steady_clock;

bool IsFree(const std::string& address, int port, int type) {
  sockaddr_in place{.sin_family = AF_INET, .sin_port = htons(static_cast<std::uint16_t>(port))};
  inet_pton(AF_INET, address.c_str(), &place.sin_addr);
  const int tried = socket(AF_INET, type | SOCK_CLOEXEC, 0);
  const bool isFree = bind(tried, reinterpret_cast<const sockaddr*>(&place), sizeof place) == 0;
  close(tried);
  return isFree;
}

// Waits until the services have ended, and tells them to end when this process is told so. Then `isOver` becomes true.
int WaitFor(pid_t services, const sigset_t& signals, bool& isOver) {
  int status = 0;
  while (waitpid(services, &status, WNOHANG) == 0) {
    int signal = 0;
    sigwait(&signals, &signal);
    if (signal == SIGCHLD) continue;
    isOver = true;
    kill(services, SIGTERM);
  }
  return status;
}

std::string ReasonOf(int status) {
  return WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "status " + std::to_string(WEXITSTATUS(status));
}

}  // namespace

int FindFreePorts(const std::string& address) {
  // The system gives ports above these to connections that ask for any port.
  constexpr int first = 20'000, end = 32'000, count = 5;
  Random random(static_cast<std::uint64_t>(getpid()));
  for (int tries = 0; tries < 1000; ++tries) {
    const int port = random.Range(first, end);
    int free = 0;
    while (free < count && IsFree(address, port + free, SOCK_STREAM) && IsFree(address, port + free, SOCK_DGRAM)) {
      ++free;
    }
    if (free == count) return port;
  }
  throw Error("No free ports at " + address);
}

int Revive(const std::function<int()>& serve) {
  sigset_t ending;
  sigemptyset(&ending);
  for (const int signal : {SIGINT, SIGTERM}) sigaddset(&ending, signal);
  sigset_t signals = ending;
  sigaddset(&signals, SIGCHLD);
  pthread_sigmask(SIG_BLOCK, &signals, nullptr);
  // Each start prints the addresses, though whoever has started this program may have stopped reading.
  std::signal(SIGPIPE, SIG_IGN);
  bool isFirst = true, isOver = false;
  for (int earlyDeaths = 0; earlyDeaths < mostEarlyDeaths; isFirst = false) {
    // Each pause is twice as long as the last one: a full disk or memory may need most of a minute.
    const int pause = earlyDeaths > 0 ? 50 << earlyDeaths : 0;  // in milliseconds
    const timespec longest{.tv_sec = pause / 1000, .tv_nsec = pause % 1000 * 1'000'000};
    if (sigtimedwait(&ending, nullptr, &longest) > 0) return 0;
    const RealClock::time_point start = RealClock::now();
    const pid_t services = fork();
    if (services == 0) return serve();
    const int status = services > 0 ? WaitFor(services, signals, isOver) : SIGKILL;
    const bool isEnded = WIFEXITED(status);
    // Services that can't start say why themselves. Later they may only lack memory or a port for a moment.
    if (isOver || (isEnded && (isFirst || WEXITSTATUS(status) == 0))) return WEXITSTATUS(status);
    std::cerr << "The services have died and start again: " << ReasonOf(status) << std::endl;
    earlyDeaths = RealClock::now() - start < startTakes ? earlyDeaths + 1 : 0;
  }
  std::cerr << "The services have died " << mostEarlyDeaths << " times right after their start, and stay ended\n";
  return 1;
}

}  // namespace veloria::server
