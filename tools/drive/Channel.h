#pragma once

#include <optional>
#include <string>
#include <utility>

namespace veloria {

// One end of the connection between the test driver, which runs a test script, and the process in which one player's
// game runs.
class Channel {
 public:
  enum class Kind : char {
    Order = 'o',  // tells a player's game to run this line of the test script
    // Tells a player's game to run this line of the test script, while the other players' games stand still.
    OrderAlone = 'a',
    // Tells a player's game to run until the clock's next step. A game sends the same message to let the others do so.
    Frame = 'f',
    Ask = 'p',     // asks a player's game for one of its stored settings
    Leave = 'l',   // tells a player's game to end its process
    Done = 'd',    // a game's answer: it has done what it was told, or the setting for which it was asked
    Failed = 'x',  // a game's answer: it couldn't do what it was told, with the reason
  };
  struct Message {
    Kind kind = Kind::Done;
    std::string text;
  };

  Channel() = default;
  Channel(Channel&& other) noexcept : socket_(std::exchange(other.socket_, -1)) {}
  Channel& operator=(Channel&& other) noexcept {
    std::swap(socket_, other.socket_);
    return *this;
  }
  ~Channel();

  static std::pair<Channel, Channel> MakePair();
  // Lets a program that this process becomes by `exec` use this end as `ToDriver`.
  void Bequeath() const;
  // The end that the test driver has left to this program.
  static Channel ToDriver();

  void Send(Kind kind, const std::string& text = {});
  // Waits for the next message. Gives nothing if the process at the other end has ended.
  std::optional<Message> Receive();

 private:
  static constexpr std::size_t longest = 100'000;  // the longest text of a message; what follows is dropped

  int socket_ = -1;
};

}  // namespace veloria
