#pragma once

#include <map>

#include "base/Clock.h"
#include "base/Random.h"
#include "server/residents/Phrases.h"

namespace veloria::server::residents {

// How residents keep others company in one place where people talk. While somebody is there, one of them says a line
// about every two minutes; and whoever speaks to them gets an answer, unless several people talk with each other.
class Company {
 public:
  struct Remark {
    std::size_t by = 0;  // chooses the speaker: others say the next ones
    Words words;
    std::string answered;  // the id of somebody's message; empty for a line of their own
  };

  // Their lines go on from where they would be at this time, in Unix seconds: each evening hears others.
  Company(std::shared_ptr<const Phrases> phrases, std::int64_t time);

  // The last ones that they have said before.
  std::vector<Remark> Former(std::size_t count) const;
  // Somebody has written something.
  void Hear(const std::string& person, const std::string& message, std::string_view text, Clock::time_point now);
  // What is said now, if anything. To be asked about once a second.
  std::optional<Remark> Speak(bool hasListeners, Clock::time_point now);

 private:
  struct Reply {
    Clock::time_point due;
    Remark remark;
  };
  Clock::duration Between(int least, int most);  // seconds
  Remark LineAt(std::size_t place) const;
  const std::string& Choose(const std::vector<std::string>& answers);

  std::shared_ptr<const Phrases> phrases_;
  Random chance_;
  std::size_t next_;                            // of the lines
  std::optional<Clock::time_point> lineComes_;  // while there are listeners
  std::map<std::string, Clock::time_point> heard_;
  std::optional<Clock::time_point> keepsOutUntil_;
  std::vector<Reply> replies_;                                      // that are still to come
  std::vector<Clock::time_point> answered_;                         // when, of late
  std::map<const std::vector<std::string>*, std::size_t> choices_;  // how often each topic was answered
};

}  // namespace veloria::server::residents
