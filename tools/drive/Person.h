#pragma once

#include <functional>

#include "Channel.h"

namespace veloria {

// The settings with which the test driver starts a player's game.
struct PersonSettings {
  std::string data;
  std::string size = "720x1280";
  std::string language;
  std::string scene = "PreStart";
  std::uint64_t seed = 1;
  bool isDebug = false;
  std::string servicesAddress;  // the address of the remote configuration; empty if the test runs without services
  std::string networkAddress;   // the address of the player's simulated network, see Network
  std::vector<std::uint16_t> servicesPorts;
  bool isCut = false;  // whether the player's connection to the services is cut
};

// A simulated player: a game in a process of its own, which the test driver controls. The process is killed when this
// object is destroyed, or when the driver ends.
class Person {
 public:
  explicit Person(const PersonSettings& settings);
  ~Person() { Kill(); }
  Person(Person&&) = delete;

  // Runs a line of the test script in this player's game. For each frame that this takes, the games of all others run a
  // frame, too. Throws Error when the line fails.
  void Do(const std::string& line, const std::vector<Person*>& others);

  // Simulates that the player's computer is suspended while time passes. The other players do nothing meanwhile.
  void Sleep(std::chrono::seconds time);

  // Ends the game as if the player had closed it. Throws Error when that fails.
  void Leave();

 private:
  void Kill();
  Channel::Message Answer();

  Channel channel_;
  int process_ = 0;
};

}  // namespace veloria
