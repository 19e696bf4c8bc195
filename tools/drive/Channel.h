#pragma once

#include <optional>
#include <string>

namespace veloria {

// One end of the connection between the test driver and the process in which a player's game runs.
class Channel {
 public:
  enum class Kind : char {
    Order = 'o',       // to a game: run this line of the test script
    OrderAlone = 'a',  // to a game: run this line of the test script while no other game runs
    Frame = 'f',       // to a game: run one frame; from a game: let all other games run one
    Leave = 'l',       // to a game: end the process
    Done = 'd',        // the answer to a message that was carried out
    Failed = 'x',      // the answer to a message that couldn't be carried out, with the reason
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

  void Send(Kind kind, const std::string& text = {});
  // Waits for the next message. Gives nothing if the process at the other end has ended.
  std::optional<Message> Receive();

 private:
  int socket_ = -1;
};

}  // namespace veloria
