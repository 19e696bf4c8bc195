/*
 * Keeps four players busy, one thread each, for requests, rooms, chat and voices. Connecting gives
 * back a function that asks one question; `Repeat` times it again and again, keeps the slowest
 * time per server, and connects anew when no answer came. The times are shared under a mutex,
 * while the losses and the sign to stop are atomics.
 */
#include "tests/abuse/Honest.h"

#include "base/Error.h"
#include "tests/abuse/Datagrams.h"
#include "tests/server/Client.h"

namespace veloria::abuse {

namespace {

using Clock = std::chrono::steady_clock;

constexpr milliseconds longest{15'000};
constexpr milliseconds pause{50};
// A question that fails sooner than this counts as a loss; one that fails later shows only in the
// slowest time.
constexpr double silence = 5000;  // in milliseconds

std::function<bool()> AskRequests(const Host& host) {
  const auto client = std::make_shared<server::Client>(host.Address("api"));
  client->SignIn("honest device");
  return [client] { return client->Send("GET", "spin/").status == 200; };
}

std::function<bool()> AskServer(const Host& host, const char* name, const Account& account) {
  const auto visitor = std::make_shared<Visitor>(host, DoorNamed(name), account);
  // Has to be read before the first echo, because any bytes at all pass for an answer below.
  visitor->Own().HearUntil(account.player, longest);  // the answer to the greeting names them
  return [visitor, echo = FindMessage("realtime", "echo").write(account)] {
    return visitor->Say(echo) && !visitor->Own().Hear(longest).empty();
  };
}

std::function<bool()> AskVoices(const Host& host, const Account& account) {
  const auto caller = std::make_shared<Caller>(host, account);
  const auto hear = [caller] {
    const auto end = Clock::now() + longest;
    while (caller->IsConnected() && Clock::now() < end) {
      if (!caller->Hear(milliseconds(100)).empty()) return true;
    }
    return false;
  };
  hear();
  return [=, echo = FindMessage("realtime", "echo").write(account)] {
    caller->Say(echo);
    return hear();
  };
}

}  // namespace

Honest::Honest(const Host& host) {
  const Account account = NewAccount(host);
  Repeat("requests", [&host] { return AskRequests(host); });
  Repeat("rooms", [&host, account] { return AskServer(host, "rooms", account); });
  Repeat("chat", [&host, account] { return AskServer(host, "chat", account); });
  Repeat("voices", [&host, account] { return AskVoices(host, account); });
}

Honest::~Honest() {
  isOver_ = true;
  for (std::thread& thread : threads_) thread.join();
}

// The first connection is made on the calling thread, later ones on the new thread, which has its
// own copy of `connect`. What that refers to, such as the host, must outlive the thread.
void Honest::Repeat(const char* server, const std::function<std::function<bool()>()>& connect) {
  threads_.emplace_back([=, this, ask = connect()]() mutable {
    while (!isOver_) {
      const auto begin = Clock::now();
      bool isAnswered = false;
      try {
        isAnswered = ask();
      } catch (const Error&) {  // the connection broke
      }
      const double time = std::chrono::duration<double, std::milli>(Clock::now() - begin).count();
      if (!isOver_) {
        const std::scoped_lock lock(mutex_);
        // Failures are timed too: 15 seconds without an answer are entered as about 15000 ms.
        slowest_[server] = std::max(slowest_[server], time);
      }
      std::this_thread::sleep_for(pause);
      if (isAnswered || isOver_) continue;
      // On a machine that is far too busy, players fall silent for the services. The slowest answer tells of that.
      if (time < silence) ++losses_;
      try {
        // If this fails, the old question stays and is asked in the next round, which may count
        // another loss.
        ask = connect();
      } catch (const Error&) {
      }
    }
  });
}

std::string Honest::Slowest() {
  const std::scoped_lock lock(mutex_);
  std::string text = "slowest answer";
  for (const auto& [server, time] : std::exchange(slowest_, {})) {
    text += " of " + server + " " + std::to_string(std::lround(time)) + " ms";
  }
  return text;
}

// Leaves the times in place, while `Slowest` empties them, so for the same stretch of time this
// has to be asked first.
double Honest::LongestWait() {
  const std::scoped_lock lock(mutex_);
  double longest = 0;
  for (const auto& [server, time] : slowest_) longest = std::max(longest, time);
  return longest;
}

}  // namespace veloria::abuse
