#pragma once

#include <chrono>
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
  // The address from which the game gets its configuration; empty if the test runs without a server.
  std::string servicesAddress;
  std::string networkAddress;  // the address of the simulated network over which the game reaches the server
  std::vector<std::uint16_t> servicesPorts;
  // A program that plays in place of the desktop's game, such as the game for browsers; empty for the latter.
  std::string program;
  std::string link;    // the link that opens the game, such as "veloria:?table=CODE"
  bool isCut = false;  // whether the game starts without a connection to the server
};

// A simulated player: a game in a process of its own, which the test driver controls. The process is killed when this
// object is destroyed, or when the driver ends.
class Person {
 public:
  explicit Person(const PersonSettings& settings);
  ~Person() { Kill(); }
  Person(Person&&) = delete;

  // Runs one line of the test script in this player's game. Meanwhile the games of the other players run at the same
  // speed. Throws Error if the line fails.
  void Do(const std::string& line, const std::vector<Person*>& others);

  // A stored setting, as the player's game knows it now. The file in which the game keeps it may be seconds older.
  std::string Setting(const std::string& key);

  // Simulates that the player's computer sleeps for some time. The games of the other players stand still in the
  // meantime.
  void Sleep(std::chrono::seconds time);

  // Closes the game as a player would do. Throws Error if that fails.
  void Leave();

 private:
  void Kill();
  Channel::Message Answer();

  // Whether another program plays than the desktop's game. It can't move the simulated clock by itself.
  const bool isOther_;
  Channel channel_;
  int process_ = 0;
};

}  // namespace veloria
