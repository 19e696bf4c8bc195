/*
 * Runs a player's game in a forked process and controls it over a pair of channel ends, of which
 * the driver keeps one. An order is answered by Done or Failed, but before that the game may send
 * Frame several times. Each Frame makes the driver run the other games by the same amount before
 * the first may go on. Sleeping and killing work by signals, past the channel.
 */
#include "Person.h"

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>

#include "Playing.h"
#include "base/Error.h"
#include "base/Json.h"
#include "base/SharedTime.h"

namespace veloria {

namespace {

// Replaces this process by another program that plays.
[[noreturn]] void BecomeOther(const PersonSettings& settings, const Channel& driver) {
  const std::string own = Json(Json::Record{{"data", settings.data},
                                            {"size", settings.size},
                                            {"language", settings.language},
                                            {"scene", settings.scene},
                                            {"seed", settings.seed},
                                            {"debug", settings.isDebug},
                                            {"services", settings.servicesAddress},
                                            {"link", settings.link}})
                              .Write();
  driver.Bequeath();
  // The 0 keeps a log level that the environment already sets.
  setenv("VELORIA_LOG", "warning", 0);
  execl(settings.program.c_str(), settings.program.c_str(), own.c_str(), nullptr);
  // Reached only if the program couldn't be started, since execl doesn't return otherwise.
  std::perror(settings.program.c_str());
  _exit(1);
}

}  // namespace

Person::Person(const PersonSettings& settings) : isOther_(!settings.program.empty()) {
  auto [own, his] = Channel::MakePair();
  const pid_t driver = getpid();
  // Output still buffered here would be copied by fork and printed a second time when the child
  // exits.
  std::fflush(nullptr);
  process_ = fork();
  if (process_ < 0) throw Error("no process for another game");
  if (process_ == 0) {
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    // The death signal covers only a driver that ends after the call above. One that ended between
    // fork and prctl shows as a changed parent.
    if (getppid() != driver) _exit(1);
    own = {};
    if (!settings.program.empty()) BecomeOther(settings, his);
    std::exit(PlayAs(settings, his));
  }
  channel_ = std::move(own);
}

void Person::Do(const std::string& line, const std::vector<Person*>& others) {
  channel_.Send(others.empty() ? Channel::Kind::OrderAlone : Channel::Kind::Order, line);
  while (Answer().kind == Channel::Kind::Frame) {
    if (isOther_) SharedTime::MoveOn(std::chrono::milliseconds(100));
    // All are told before the first answer is awaited, so that these games run their frames side
    // by side.
    for (Person* other : others) other->channel_.Send(Channel::Kind::Frame);
    for (Person* other : others) other->Answer();
    channel_.Send(Channel::Kind::Done);
  }
}

Channel::Message Person::Answer() {
  const auto message = channel_.Receive();
  if (!message) throw Error("the game has ended by itself");
  if (message->kind == Channel::Kind::Failed) throw Error(message->text);
  return *message;
}

std::string Person::Setting(const std::string& key) {
  channel_.Send(Channel::Kind::Ask, key);
  return Answer().text;
}

void Person::Sleep(std::chrono::seconds time) {
  constexpr std::chrono::milliseconds step{250};
  // The stopped game runs no code while the shared clock moves on, 40 steps for 10 seconds, and
  // finds the time gone when it continues.
  kill(process_, SIGSTOP);
  for (Clock::duration slept{}; slept < time; slept += step) SharedTime::MoveOn(step);
  kill(process_, SIGCONT);
}

void Person::Leave() {
  channel_.Send(Channel::Kind::Leave);
  int status = 0;
  // Clears process_ first, so that the destructor's Kill has nothing to do, even if this throws.
  waitpid(std::exchange(process_, 0), &status, 0);
  if (status != 0) throw Error("a game ended badly");
}

void Person::Kill() {
  // After Leave there is no process, and kill with 0 would hit the driver's whole process group.
  if (process_ == 0) return;
  kill(process_, SIGKILL);
  waitpid(process_, nullptr, 0);
  SharedTime::Forget(process_);
}

}  // namespace veloria
