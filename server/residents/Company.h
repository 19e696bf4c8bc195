#pragma once

#include <map>

#include "base/Clock.h"
#include "base/Random.h"
#include "server/residents/Phrases.h"

namespace veloria::server::residents {

// Lets the residents, the computer-run players, talk in one chat or talk room. While a person is there, one of them
// says a line about every two minutes; and whoever writes to them gets an answer, unless several people talk with each
// other.
class Company {
 public:
  struct Remark {
    std::size_t by = 0;  // a number from which the computer-run player is chosen who writes this chat line
    Words words;
    std::string answered;  // the id of the chat message that this line answers; empty if it answers none
  };

  // `time`, in Unix seconds, decides with which of their lines the computer-run players begin, so that they don't say
  // the same things every evening.
  Company(std::shared_ptr<const Phrases> phrases, std::int64_t time);

  // Returns `count` earlier chat lines of the computer-run players, made up so that a person who enters an empty chat
  // finds a conversation.
  std::vector<Remark> Former(std::size_t count) const;
  // Notes that a person has written something, and prepares an answer by a computer-run player if there should be one.
  void Hear(const std::string& person, const std::string& message, std::string_view text, Clock::time_point now);
  // What a computer-run player says at this moment, if anything. To be called about once a second.
  std::optional<Remark> Speak(bool hasListeners, Clock::time_point now);

 private:
  struct Reply {
    Clock::time_point due;
    Remark remark;
  };
  Clock::duration Between(int least, int most);
  Remark LineAt(std::size_t place) const;
  const std::string& Choose(const std::vector<std::string>& answers);

  std::shared_ptr<const Phrases> phrases_;
  Random chance_;
  // The number of the line that a computer-run player says next, in the list of all their chat lines.
  std::size_t next_;
  // When the next line is said; nothing while no person is there to read it.
  std::optional<Clock::time_point> lineComes_;
  std::map<std::string, Clock::time_point> heard_;
  std::optional<Clock::time_point> keepsOutUntil_;
  // Answers that computer-run players have yet to give.
  std::vector<Reply> replies_;
  // When computer-run players gave their latest answers.
  std::vector<Clock::time_point> answered_;
  // How often each topic was answered, so that the answers take turns.
  std::map<const std::vector<std::string>*, std::size_t> choices_;
};

}  // namespace veloria::server::residents
