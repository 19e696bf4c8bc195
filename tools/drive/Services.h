#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace veloria {

// The game's services, running on this machine as a process of their own, on free ports. The process ends when this
// object is destroyed, or when the test driver ends.
class Services {
 public:
  // Starts the services and waits until they are ready. Throws Error when they don't start. Their clock is the
  // simulated time in the given file. `words` are further arguments of their program, such as "--people".
  Services(const std::string& program, const std::string& dataFolder, const std::string& timeFile,
           const std::vector<std::string>& words);
  ~Services();
  Services(const Services&) = delete;

  // The address of the remote configuration, for players who reach this machine under the given host.
  std::string Address(const std::string& host) const;
  const std::vector<std::uint16_t>& Ports() const { return ports_; }

  // The code in the last text message that the services would have sent to a phone.
  std::string LastTextMessage() const;

  // Sets how the services answer the next request, in the form of POST /test/answers.
  void PlanAnswer(const std::string& plan) const { Post("answers", plan); }
  // Makes a player a moderator. The player's game knows that after its next start.
  void Appoint(const std::string& player) const { Post("moderators", "{\"player\":\"" + player + "\"}"); }
  // Puts the services' clock ahead, for things that take days: by seconds, or, as in "monday 1.5", to so many days
  // after the next Monday on which the first of the weekly challenges begins.
  void SetClock(const std::string& time) const;

 private:
  void Post(const std::string& path, const std::string& body) const;

  const std::string logFile_;
  int process_ = 0;
  std::vector<std::uint16_t> ports_;  // the port for HTTP comes first
};

}  // namespace veloria
