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

  // `time`, in Unix seconds, decides with which line the residents begin, so that each evening's guests hear other
  // lines.
  Company(std::shared_ptr<const Phrases> phrases, std::int64_t time);

  // The last `count` lines that the residents would have said before, so that a newcomer finds a conversation.
  std::vector<Remark> Former(std::size_t count) const;
  // Notes that a person has written something, and prepares an answer if there should be one.
  void Hear(const std::string& person, const std::string& message, std::string_view text, Clock::time_point now);
  // What a resident says at this moment, if anything. To be called about once a second.
  std::optional<Remark> Speak(bool hasListeners, Clock::time_point now);

 private:
  struct Reply {
    Clock::time_point due;
    Remark remark;
  };
  Clock::duration Between(int least, int most);  // a random time between so many seconds
  Remark LineAt(std::size_t place) const;
  const std::string& Choose(const std::vector<std::string>& answers);

  std::shared_ptr<const Phrases> phrases_;
  Random chance_;
  std::size_t next_;                            // the number of the line that a resident says next
  std::optional<Clock::time_point> lineComes_;  // when the next line is said; nothing while nobody listens
  std::map<std::string, Clock::time_point> heard_;
  std::optional<Clock::time_point> keepsOutUntil_;
  std::vector<Reply> replies_;                                      // answers that are still to be said
  std::vector<Clock::time_point> answered_;                         // the times of the latest answers
  std::map<const std::vector<std::string>*, std::size_t> choices_;  // how often each topic was answered
};

}  // namespace veloria::server::residents
