#pragma once

#include <map>

#include "base/Clock.h"
#include "base/Random.h"
#include "server/talk/Phrases.h"

namespace veloria::server::talk {

// Lets the residents talk in one chat or talk room. While a person is there, one of them says a line about every two
// minutes; and whoever writes to them gets an answer, unless several people talk with each other.
class ResidentChat {
 public:
  struct Remark {
    std::size_t by = 0;  // a number from which the resident is chosen who writes this chat line
    Words words;
    std::string answered;  // the id of the chat message that this line answers; empty if it answers none
  };

  // `time`, in Unix seconds, decides with which of their lines the residents begin, so that they don't say the same
  // things every evening.
  ResidentChat(std::shared_ptr<const Phrases> phrases, std::int64_t time);

  // Returns the talk of the same residents in another chat. An answer that they have given in one of these chats
  // comes again only after all others.
  ResidentChat InAnotherChat() const;
  // Returns `count` earlier chat lines of the residents, made up so that a person who enters an empty chat finds a
  // conversation.
  std::vector<Remark> Former(std::size_t count) const;
  // Notes that a person has written something, and prepares an answer by a resident if there should be one.
  void OnWritten(const std::string& person, const std::string& message, std::string_view text, Clock::time_point now);
  // What a resident says at this moment, if anything. To be called about once a second.
  std::optional<Remark> Speak(bool hasListeners, Clock::time_point now);

 private:
  struct Reply {
    Clock::time_point due;
    Remark remark;
  };
  Clock::duration Between(int least, int most);
  Remark LineAt(std::size_t place) const;
  const std::string& Choose(const Phrases::Answers& answers);

  std::shared_ptr<const Phrases> phrases_;
  Random chance_;
  // The number of the line that a resident says next, in the list of all their chat lines.
  std::size_t next_;
  // When the next line is said; nothing while no person is there to read it.
  std::optional<Clock::time_point> lineComes_;
  std::map<std::string, Clock::time_point> heard_;
  std::optional<Clock::time_point> keepsOutUntil_;
  // Answers that residents have yet to give.
  std::vector<Reply> replies_;
  // When residents gave their latest answers.
  std::vector<Clock::time_point> answered_;
  // When one of the rare answers was given last.
  std::optional<Clock::time_point> rarelyAnswered_;
  // How often each topic was answered, so that the answers take turns.
  using Choices = std::map<const Phrases::Answers*, std::size_t>;
  std::shared_ptr<Choices> choices_ = std::make_shared<Choices>();
};

}  // namespace veloria::server::talk
