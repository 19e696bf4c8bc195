#pragma once

#include <optional>
#include <string>

namespace veloria {

// One end of the line between the driver and the process in which a player's game runs.
class Channel {
 public:
  enum class Kind : char {
    Order = 'o',       // to a game: run this line of the script
    OrderAlone = 'a',  // the same, while nobody else plays
    Frame = 'f',       // to a game: run one frame; from a game: let all others run one
    Leave = 'l',       // to a game: end
    Done = 'd',        // the answer to all messages except the last one
    Failed = 'x',      // the other answer, with the reason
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
  // Waits for the next message; gives nothing when the other end is gone.
  std::optional<Message> Receive();

 private:
  int socket_ = -1;
};

}  // namespace veloria
