#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace veloria {

// The local services as a process of their own, on free ports. It ends with this object, and with the driver.
class Services {
 public:
  // Waits until they are ready; throws Error when they don't start. They live by the time in the given file;
  // `words` are more of their program's own, such as "--people".
  Services(const std::string& program, const std::string& dataFolder, const std::string& timeFile,
           const std::vector<std::string>& words);
  ~Services();
  Services(const Services&) = delete;

  // Where the remote configuration is for whoever reaches this machine by that host.
  std::string Address(const std::string& host) const;
  const std::vector<std::uint16_t>& Ports() const { return ports_; }

  // The code that the last text message would have brought.
  std::string LastTextMessage() const;

  // Plans what they answer next, in the form of POST /test/answers.
  void PlanAnswer(const std::string& plan) const { Post("answers", plan); }
  // Makes a player a moderator; his game knows it after its next start.
  void Appoint(const std::string& player) const { Post("moderators", "{\"player\":\"" + player + "\"}"); }
  // Puts their clock ahead, for what takes days: by seconds, or as in "monday 1.5" so many days after the next Monday
  // on which the first of the weekly challenges begins.
  void SetClock(const std::string& time) const;

 private:
  void Post(const std::string& path, const std::string& body) const;

  const std::string logFile_;
  int process_ = 0;
  std::vector<std::uint16_t> ports_;  // HTTP's first
};

}  // namespace veloria
