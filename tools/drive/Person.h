#pragma once

#include <functional>

#include "Channel.h"

namespace veloria {

// How one person's game is started.
struct PersonSettings {
  std::string data;
  std::string size = "720x1280";
  std::string language;
  std::string scene = "PreStart";
  std::uint64_t seed = 1;
  bool isDebug = false;
  std::string servicesAddress;  // of the remote configuration; empty without services
  std::string networkAddress;   // his own on this machine, see Network
  std::vector<std::uint16_t> servicesPorts;
  bool isCut = false;  // his link to them is lost
};

// One person who plays: a game in a process of its own, which does what it is told. The process is killed with this
// object, and with the driver.
class Person {
 public:
  explicit Person(const PersonSettings& settings);
  ~Person() { Kill(); }
  Person(Person&&) = delete;

  // Does a line of the script. Each frame that it takes is also one of everybody else. Throws Error when it fails.
  void Do(const std::string& line, const std::vector<Person*>& others);

  // His computer sleeps while the time goes on; the others do nothing.
  void Sleep(std::chrono::seconds time);

  // Ends the game as a player who closes it does; throws Error when that ends badly.
  void Leave();

 private:
  void Kill();
  Channel::Message Answer();

  Channel channel_;
  int process_ = 0;
};

}  // namespace veloria
