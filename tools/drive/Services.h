#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace veloria {

// Runs the game's server for a test, as a process of its own with free ports. The process ends when this object is
// destroyed, or when the test driver ends.
class Services {
 public:
  // Starts the server and waits until it is ready. Throws Error if it doesn't start. The server reads the simulated
  // time from the file `timeFile`. `words` are further arguments for its program, such as "--people".
  Services(const std::string& program, const std::string& dataFolder, const std::string& timeFile,
           const std::vector<std::string>& words);
  ~Services();
  Services(const Services&) = delete;

  // The address from which games get their configuration. `host` is the name or address by which the player reaches
  // this machine.
  std::string Address(const std::string& host) const;
  const std::vector<std::uint16_t>& Ports() const { return ports_; }

  // The code in the last text message to a phone. The test server doesn't send these messages, but writes them into its
  // log.
  std::string LastTextMessage() const;

  // Kills the server as a fault would, and waits until it runs again at the same address.
  void Die() const;

  // Decides how the server answers a certain request the next time. `plan` is JSON in the form that the server's
  // address /test/answers takes.
  void PlanAnswer(const std::string& plan) const { Post("answers", plan); }
  // Makes a player a moderator of the chat. The player's game only notices this after a restart.
  void Appoint(const std::string& player) const { Post("moderators", "{\"player\":\"" + player + "\"}"); }
  // Sets the server's clock ahead, to test things that take days. `time` is a number of seconds, or a text such as
  // "monday 1.5": so many days after the next Monday on which the first of the weekly challenges begins.
  void SetClock(const std::string& time) const;

 private:
  void Post(const std::string& path, const std::string& body) const;

  const std::string folder_;
  const std::string logFile_;
  int process_ = 0;
  std::vector<std::uint16_t> ports_;  // the server's ports, beginning with the one for HTTP
};

}  // namespace veloria
