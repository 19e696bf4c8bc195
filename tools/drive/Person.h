#pragma once

#include <functional>

#include "Channel.h"

namespace veloria {

// How a player's game is started.
struct PersonSettings {
  std::string data;
  std::string size = "720x1280";
  std::string language;
  std::string scene = "PreStart";
  std::uint64_t seed = 1;
  bool isDebug = false;
  std::string servicesAddress;  // the address of the remote configuration; empty without services
  std::string networkAddress;   // the player's own address on this machine, see Network
  std::vector<std::uint16_t> servicesPorts;
  bool isCut = false;  // whether the player's link to the services is lost
};

// A player: a game in a process of its own, which does what it is told. The process is killed with this object, and
// with the driver.
class Person {
 public:
  explicit Person(const PersonSettings& settings);
  ~Person() { Kill(); }
  Person(Person&&) = delete;

  // Runs a line of the script. For each frame that this takes, all others run a frame, too. Throws Error when the line
  // fails.
  void Do(const std::string& line, const std::vector<Person*>& others);

  // Lets the player's computer sleep while the time goes on; the others do nothing.
  void Sleep(std::chrono::seconds time);

  // Ends the game like a player who closes it; throws Error when that goes wrong.
  void Leave();

 private:
  void Kill();
  Channel::Message Answer();

  Channel channel_;
  int process_ = 0;
};

}  // namespace veloria
